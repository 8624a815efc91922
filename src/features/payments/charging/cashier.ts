import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { DeepLinkRouter } from '#features/links/index.ts'
import type { AccountCheck, AccountChecks } from './account-checks.ts'
import type { ChargeOutcome, Funds } from './funds.ts'
import type { Payment } from './payment.ts'

/** What a payment may have to ask the customer. Both checks answer with the card's security code, or nothing. */
export interface PaymentQuestions extends Record<AccountCheck, (card: PaymentMethod) => Promise<string | undefined>> {
  /** The payment was refused: whether to try again. */
  tryAgain(): Promise<boolean>
  /** Nobody knows whether the money has gone: whether to look again. */
  lookAgain(): Promise<boolean>
  /** Something failed before anything was charged. */
  tellFailure(error: unknown): void
}

/** With `left` nothing was charged, and the customer knows why. Else it says which payment it is about. */
export type PaymentEnd =
  { readonly type: 'paid' | 'notQualified' | 'unknown'; readonly payment: Payment } | { readonly type: 'left' }

/** Takes a payment from the tap to its end: what the account has to confirm first, the charge, and whatever fails. */
export class Cashier {
  /** Nobody knows yet whether it has arrived. */
  #open?: Payment

  constructor(
    private readonly funds: Pick<Funds, 'charge' | 'confirm'>,
    private readonly checks: Pick<AccountChecks, 'find'>,
    private readonly links: Pick<DeepLinkRouter, 'hold'>,
    private readonly ask: PaymentQuestions,
  ) {}

  async take(payment: Payment): Promise<PaymentEnd> {
    try {
      // Before anything more is charged, the last payment may have arrived.
      const last = this.#open
      if (last && (await this.funds.confirm()) === 'paid') return this.#end('paid', last)
      for (;;) {
        const check = await this.#check(payment.method)
        if (check === 'left') return { type: 'left' }
        const end = await this.#charge(payment, check.securityCode)
        if (end) return end
      }
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      this.ask.tellFailure(error)
      return { type: 'left' }
    }
  }

  /** Nothing where the customer tries again. */
  async #charge(payment: Payment, securityCode?: string): Promise<PaymentEnd | undefined> {
    // A push that is tapped now would close the page that says what came of it.
    const release = this.links.hold()
    try {
      let outcome: ChargeOutcome = await this.funds.charge(payment, securityCode)
      while (outcome === 'unknown' && (await this.ask.lookAgain())) outcome = await this.funds.confirm()
      if (outcome !== 'refused') return this.#end(outcome, payment)
      // The marketplace may have asked for a check only now: then the customer hears that instead.
      const isForCheck = !securityCode && (await this.checks.find(payment.method))
      return isForCheck || (await this.ask.tryAgain()) ? undefined : { type: 'left' }
    } finally {
      release()
    }
  }

  #end(outcome: Exclude<ChargeOutcome, 'refused'>, payment: Payment): PaymentEnd {
    // One that took nothing says nothing of the last.
    if (outcome === 'unknown') this.#open = payment
    if (outcome === 'paid') this.#open = undefined
    return outcome === 'cancelled' ? { type: 'left' } : { type: outcome, payment }
  }

  /** Some accounts have to confirm their card, once for each payment. */
  async #check(method: PaymentMethod): Promise<{ securityCode?: string } | 'left'> {
    const check = await this.checks.find(method)
    if (!check) return {}
    const securityCode = await this.ask[check](method)
    return securityCode ? { securityCode } : 'left'
  }
}

export const cashier = new Token<Cashier, [ask: PaymentQuestions]>('Cashier')
