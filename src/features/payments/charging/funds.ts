import { type Clock, type Release, SharedState } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, isRefusal, RequestTimeoutError } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import { isWallet } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { AccountChecks } from './account-checks.ts'
import type { AttachedOffers } from './attached-offers.ts'
import { chargeAccount, readBalance } from './charge-account.ts'
import type { DeviceRisk } from './device-risk.ts'
import type { Fate, LastCharge } from './last-charge.ts'
import { OpenCharge } from './open-charge.ts'
import type { Payment } from './payment.ts'
import type { WalletPayments } from './wallet-payments.ts'

/**
 * What came of a charge. Where it is `unknown`, the money may have gone: look at the balance, never charge again blindly. Both
 * that and `paid` may be said of the payment before: then this one wasn't made. After all others nothing was charged;
 * `notQualified` is said of the offer.
 */
export type ChargeEnd = Fate | { readonly type: 'refused' | 'notQualified' | 'cancelled' }

type Answer = { readonly body: unknown }

interface Services {
  readonly api: ApiClient
  readonly platform: PlatformName
  readonly user: Pick<StoredUser, 'getStoredUserId' | 'hasStoredUser'>
  readonly checks: Pick<AccountChecks, 'refresh'>
  readonly balance: Pick<CustomerBalance, 'state'>
  readonly offers: Pick<AttachedOffers, 'attach'>
  readonly last: LastCharge
  readonly risk: Pick<DeviceRisk, 'sessionId'>
  readonly wallet: WalletPayments
  /** Whether the card processor wants to know the device. */
  readonly checksDevice: boolean
  readonly clock: Clock
  /** Says that the customer has to wait longer than usual, until the answer is called. */
  tellDelay(): Release
}

/** In ms after a payment whose answer is late, or lost: when the balance is looked at. */
const looksWhileLate = [0, 20_000, 40_000]
const looks = [0, 3_000, 10_000, 30_000]
/** In ms. What takes longer doesn't keep the customer waiting. */
const patience = 10_000

/** The one place that charges customers, one payment at a time. Its state tells whether one is on its way. */
export class Funds extends SharedState<boolean> {
  readonly #services: Services
  readonly #last: LastCharge

  constructor(services: Services) {
    super(false)
    this.#services = services
    this.#last = services.last
  }

  /** The last payment, where it is still unknown what became of it. */
  get inDoubt(): Payment | undefined {
    return this.#last.isInDoubt ? this.#last.open!.payment : undefined
  }

  /** Fails only before anything was charged. While another payment is on its way, nothing happens. */
  async charge(payment: Payment, securityCode?: string): Promise<ChargeEnd> {
    return (await this.#alone(() => this.#charge(payment, securityCode))) ?? { type: 'cancelled' }
  }

  /** Looks again whether the last payment has arrived, where that was unknown. Not while another one is on its way. */
  confirm(): Promise<Fate | undefined> {
    return this.#alone(() => this.#last.lookFor([0]))
  }

  /** What became of a payment that was on its way when the app ended; nothing where there was none. */
  async followUp(): Promise<Fate | undefined> {
    if (!(await this.#services.user.hasStoredUser())) return
    await this.#last.recall()
    let isPaying = this.state
    if (isPaying || !this.#last.open) return
    const release = this.listen(() => {
      isPaying = true
    })
    const end = await this.#last.lookFor().finally(release)
    // Whoever has paid meanwhile hears of it there.
    return isPaying ? undefined : end
  }

  /** The customer has read that it is unknown, and what they have: the next start needn't tell them again. */
  endFollowUp() {
    return this.#last.endFollowUp()
  }

  async #alone<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (this.state) return
    this.#setBusy(true)
    try {
      return await work()
    } finally {
      this.#setBusy(false)
    }
  }

  #setBusy(isBusy: boolean) {
    this.#last.isAwaited = isBusy
    this.tell(isBusy)
  }

  async #charge(payment: Payment, cvvCode?: string): Promise<ChargeEnd> {
    const { api, platform, user, offers, balance, checks, risk, checksDevice, clock } = this.#services
    // It may be seen to arrive while the device is still read: whoever tapped didn't know.
    const openAtTap = this.#last.open
    const userId = await user.getStoredUserId()
    const { method, amount, offer } = payment
    // The customer may be quicker than `followUp`.
    await this.#last.recall().catch(raiseLater)
    const open = openAtTap ?? this.#last.open
    if (offer && !(await offers.attach(userId, offer.offer))) return { type: 'notQualified' }
    const [found, checkoutComDeviceId] = await Promise.all([
      this.#last.look(),
      checksDevice && !isWallet(method) ? risk.sessionId() : null,
    ])
    const last = await this.#last.settle(open, found)
    // The customer pays again because nobody has told them.
    if (last?.type === 'unknown' || last?.payment.servesFor(payment)) return last
    const had = ((last ? last.balance : found) ?? balance.state)?.monetary
    const charge = new OpenCharge({ userId, payment, goal: had == null ? undefined : had + amount })
    const send = () => chargeAccount(api, platform, userId, payment, { cvvCode, checkoutComDeviceId })
    const end = await (isWallet(method) ? this.#chargeWallet(charge) : this.#complete(charge, send))
    if (end.type !== 'paid' && end.type !== 'unknown') await this.#last.drop(charge)
    // The reason may be a check that the marketplace asks for only now.
    if (end.type === 'refused') await within(patience, checks.refresh(userId), clock)
    return end
  }

  async #chargeWallet(charge: OpenCharge): Promise<ChargeEnd> {
    const { wallet, clock } = this.#services
    const { amount } = charge.payment
    const leave = await wallet.openSheet(amount).catch(() => 'failed' as const)
    if (leave === 'failed') return { type: 'refused' }
    if (!leave) return { type: 'cancelled' }
    const completing = this.#complete(charge, () => wallet.charge(amount, leave))
    // The sheet doesn't wait as long as a lost answer may take.
    const soon = await within(patience, completing, clock)
    wallet.closeSheet(soon && soon.type !== 'unknown' ? soon.type === 'paid' : undefined)
    return completing
  }

  /** Sends it, and looks for its money where the answer is late or lost. */
  async #complete(charge: OpenCharge, send: () => Promise<Answer>): Promise<ChargeEnd> {
    const { clock, tellDelay } = this.#services
    await this.#last.begin(charge)
    const answer = this.#answerTo(charge, send())
    const soon = await within(patience, answer, clock)
    if (soon) return soon
    const endDelay = tellDelay()
    try {
      // An answer that is late may be lost: the money tells it sooner.
      const late = soon === undefined && (await Promise.race([answer, this.#last.lookFor(looksWhileLate)]))
      if (late && late.type !== 'unknown') return late
      return (await answer) ?? (await this.#last.lookFor(looks))
    } finally {
      endDelay()
    }
  }

  /** Only a refusal says that nothing was charged, and only an answer that the money has come. Null says neither. */
  async #answerTo(charge: OpenCharge, call: Promise<Answer>): Promise<ChargeEnd | null> {
    try {
      const { body } = await call
      return await this.#last.arrive(charge, readBalance(body), false)
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      const isSilent = error instanceof RequestTimeoutError
      if (isRefusal(error)) return { type: 'refused' }
      // The longest silence has been counted already.
      if (!isSilent) await this.#last.doubt(charge)
      return null
    }
  }
}

export const funds = new Token<Funds>('Funds')
