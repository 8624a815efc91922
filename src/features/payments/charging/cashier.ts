import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Balance } from '#data/models/funds.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { DeepLinkRouter } from '#features/links/index.ts'
import type { AccountCheck, AccountChecks } from './account-checks.ts'
import type { ChargeEnd, Funds } from './funds.ts'
import type { Fate } from './last-charge.ts'
import type { Payment } from './payment.ts'

/** What a payment may have to ask the customer. Both checks answer with the card's security code, or nothing. */
export interface PaymentQuestions extends Record<AccountCheck, (card: PaymentMethod) => Promise<string | undefined>> {
  /** The payment was refused: whether to try again. */
  tryAgain(): Promise<boolean>
  /** Nobody knows whether the money has gone: whether to look again. Customers know what they had before this balance. */
  lookAgain(balance: Balance | null): Promise<boolean>
  /** Something failed before anything was charged. */
  tellFailure(error: unknown): void
}

/** With `left` nothing was charged, and the customer knows why. Else it says which payment it is about. */
export type PaymentEnd = Fate | { readonly type: 'notQualified'; readonly payment: Payment } | { readonly type: 'left' }

/** Takes a payment from the tap to its end: what the account has to confirm first, the charge, and whatever fails. */
export class Cashier {
  constructor(
    private readonly funds: Pick<Funds, 'charge' | 'confirm' | 'inDoubt'>,
    private readonly checks: Pick<AccountChecks, 'find'>,
    private readonly links: Pick<DeepLinkRouter, 'hold'>,
    private readonly ask: PaymentQuestions,
  ) {}

  async take(payment: Payment): Promise<PaymentEnd> {
    try {
      for (;;) {
        const check = await this.#check(payment.method)
        if (check === 'left') return { type: 'left' }
        const end = await this.#charge(payment, check.securityCode)
        if (end) return end
      }
    } catch (error) {
      reportFault(error)
      this.ask.tellFailure(error)
      return { type: 'left' }
    }
  }

  /** Nothing where the customer tries again. */
  async #charge(payment: Payment, securityCode?: string): Promise<PaymentEnd | undefined> {
    // A push that is tapped now would close the page that says what came of it.
    const release = this.links.hold()
    try {
      let end: ChargeEnd = await this.funds.charge(payment, securityCode)
      // It may have arrived while the customer was asked.
      while (end.type === 'unknown' && ((await this.ask.lookAgain(end.balance)) || !this.funds.inDoubt))
        end = (await this.funds.confirm()) ?? end
      if (end.type === 'cancelled') return { type: 'left' }
      if (end.type === 'notQualified') return { type: end.type, payment }
      if (end.type === 'paid') return end.payment.servesFor(payment) ? end : { type: 'left' }
      if (end.type === 'unknown') return end.payment === payment ? end : { type: 'left' }
      // The marketplace may have asked for a check only now: then the customer hears that instead.
      const isForCheck = !securityCode && (await this.checks.find(payment.method))
      return isForCheck || (await this.ask.tryAgain()) ? undefined : { type: 'left' }
    } finally {
      release()
    }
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
