import { type Clock, type Release, SharedState } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, isRefusal, NoConnectionError, RequestTimeoutError } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { pause, within } from '#core/timing/index.ts'
import { equal } from '#core/values/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import { isWallet } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Balance } from '#data/models/funds.ts'
import type { AccountChecks } from './account-checks.ts'
import type { AttachedOffers } from './attached-offers.ts'
import { chargeAccount, readBalance } from './charge-account.ts'
import type { DeviceRisk } from './device-risk.ts'
import { OpenCharge, takeLeftCharge } from './open-charge.ts'
import type { Payment } from './payment.ts'
import type { WalletPayments } from './wallet-payments.ts'

/**
 * What came of a charge. Where it is `unknown`, the money may have gone: look at the balance, never charge again blindly.
 * `notQualified` is said of the offer; nothing was charged then, nor when it was `refused` or `cancelled`.
 */
export type ChargeOutcome = 'paid' | 'refused' | 'notQualified' | 'cancelled' | 'unknown'

/** What the last payment has left behind. */
interface Receipt {
  /** What the customer has now; null where the marketplace doesn't tell it. */
  readonly balance: Balance | null
  /** The marketplace's answer was lost: only the balance could tell that the money has come. */
  readonly wasInDoubt: boolean
  /** The one that has arrived. */
  readonly payment?: Payment
}

type Answer = { readonly body: unknown }

interface Services {
  readonly api: ApiClient
  readonly platform: PlatformName
  readonly user: Pick<StoredUser, 'getStoredUserId'>
  readonly checks: Pick<AccountChecks, 'refresh' | 'rememberPayment'>
  readonly balance: Pick<CustomerBalance, 'state' | 'refresh' | 'set'>
  readonly offers: Pick<AttachedOffers, 'attach' | 'forget'>
  readonly store: SecuredStore
  readonly risk: Pick<DeviceRisk, 'sessionId'>
  readonly wallet: WalletPayments
  /** Whether the card processor wants to know the device. */
  readonly checksDevice: boolean
  readonly clock: Clock
  /** Says that the customer has to wait longer than usual, until the answer is called. */
  tellDelay(): Release
}

/** In ms after a payment whose answer is lost: when the balance is looked at. */
const looks = [0, 3_000, 10_000, 30_000]
/** In ms. A look at the balance that takes longer doesn't keep the customer waiting. */
const patience = 10_000

/** The one place that charges customers, one payment at a time. Its state tells whether one is on its way. */
export class Funds extends SharedState<boolean> {
  readonly #services: Services
  /** Until it is known what has become of it. */
  #open?: OpenCharge
  #receipt: Receipt = { balance: null, wasInDoubt: false }
  /** The last balance that was asked for here, also where its answer came too late: no page may have shown it. */
  #found?: Balance

  constructor(services: Services) {
    super(false)
    this.#services = services
  }

  get receipt() {
    return this.#receipt
  }

  /** The last payment, where it is still unknown what became of it. */
  get inDoubt(): Payment | undefined {
    return this.state ? undefined : this.#open?.payment
  }

  /** Fails only before anything was charged. While another payment is on its way, nothing happens. */
  async charge(payment: Payment, securityCode?: string): Promise<ChargeOutcome> {
    return (await this.#alone(() => this.#charge(payment, securityCode))) ?? 'cancelled'
  }

  /** Looks again whether the last payment has arrived, where that was unknown. */
  async confirm(): Promise<'paid' | 'unknown'> {
    return (await this.#alone(() => this.#lookFor(this.#open, [0]))) ?? 'unknown'
  }

  /** What became of a payment that was on its way when the app ended; nothing where there was none. */
  async followUp(): Promise<'paid' | 'unknown' | undefined> {
    // What is remembered by now is the payment that is on its way.
    if (this.state) return
    const charge = await this.#recall()
    if (!charge) return
    const outcome = await this.#lookFor(charge, [0, 3_000, 10_000])
    // Nobody has seen the balance: the next start finds out.
    if (outcome === 'unknown' && !this.#receipt.balance) await this.#services.store.put('open_charge', charge)
    return outcome
  }

  async #recall() {
    const { store, user } = this.#services
    const charge = await takeLeftCharge(store, await user.getStoredUserId())
    this.#open ??= charge
    return charge
  }

  async #alone<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (this.state) return
    this.tell(true)
    try {
      return await work()
    } finally {
      this.tell(false)
    }
  }

  async #charge(payment: Payment, cvvCode?: string): Promise<ChargeOutcome> {
    const { api, platform, user, offers, balance, checks, risk, checksDevice, clock } = this.#services
    const userId = await user.getStoredUserId()
    const { method, amount, offer } = payment
    // The customer may be quicker than `followUp`.
    if (!this.#open) await this.#recall().catch(raiseLater)
    if (offer && !(await offers.attach(userId, offer.offer))) return 'notQualified'
    const seen = equal(balance.state, this.#found) ? null : balance.state
    // The customer has seen that the last payment has come, and wants another one.
    if (this.#open?.hasArrived(seen)) await this.#forget()
    const [before, checkoutComDeviceId] = await Promise.all([
      this.#look(),
      checksDevice && !isWallet(method) ? risk.sessionId() : null,
    ])
    const last = this.#open
    // Nobody knows yet what became of the last payment: without seeing the balance, this one could be the second.
    if (last && !before) throw new RequestTimeoutError()
    // It has arrived, and the customer pays again because nobody has told them.
    if (last?.hasArrived(before) && last.servesFor(payment)) return this.#arrived(last, before!, true)
    const goal = before?.monetary == null ? undefined : before.monetary + amount
    const charge = new OpenCharge({ userId, payment, goal })
    this.#open = charge
    this.#receipt = { balance: null, wasInDoubt: false }
    const send = () => chargeAccount(api, platform, userId, payment, { cvvCode, checkoutComDeviceId })
    const outcome = await (isWallet(method) ? this.#chargeWallet(charge) : this.#settle(charge, send))
    // This one took nothing. The last may still arrive.
    if (outcome !== 'unknown' && this.#open === charge) this.#open = last
    // The reason may be a check that the marketplace asks for only now.
    if (outcome === 'refused') await within(patience, checks.refresh(userId), clock)
    return outcome
  }

  async #chargeWallet(charge: OpenCharge): Promise<ChargeOutcome> {
    const { wallet, clock } = this.#services
    const { amount } = charge.payment
    const leave = await wallet.openSheet(amount).catch(() => 'failed' as const)
    if (leave === 'failed') return 'refused'
    if (!leave) return 'cancelled'
    const settling = this.#settle(charge, () => wallet.charge(amount, leave))
    // The sheet doesn't wait as long as a lost answer may take.
    const soon = await within(patience, settling, clock)
    wallet.closeSheet(soon && soon !== 'unknown' ? soon === 'paid' : undefined)
    return settling
  }

  async #settle(charge: OpenCharge, send: () => Promise<Answer>): Promise<'paid' | 'refused' | 'unknown'> {
    const { store } = this.#services
    // A device that can't remember it changes nothing about the payment.
    await store.put('open_charge', charge).catch(raiseLater)
    let outcome: 'paid' | 'refused' | 'unknown' = 'refused'
    try {
      outcome = await this.#outcomeOf(charge, send())
      return outcome
    } finally {
      // What is unknown is looked up at the next start.
      if (outcome !== 'unknown') store.remove('open_charge').catch(raiseLater)
    }
  }

  async #outcomeOf(charge: OpenCharge, call: Promise<Answer>): Promise<'paid' | 'refused' | 'unknown'> {
    const { clock, tellDelay } = this.#services
    const answer = this.#answerTo(charge, call)
    const soon = await within(patience, answer, clock)
    if (soon) return soon
    const endDelay = tellDelay()
    try {
      // An answer that is late may be lost: the money tells it sooner.
      if (soon === undefined && (await this.#lookFor(charge, [0])) === 'paid') return 'paid'
      return (await answer) ?? (await this.#lookFor(charge, looks))
    } finally {
      endDelay()
    }
  }

  /** Only a refusal says that nothing was charged, and only an answer that the money has come. Null says neither. */
  async #answerTo(charge: OpenCharge, call: Promise<Answer>): Promise<'paid' | 'refused' | null> {
    try {
      const { body } = await call
      return await this.#arrived(charge, readBalance(body), false)
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      return isRefusal(error) ? 'refused' : null
    }
  }

  /** Whether the balance has risen by the payment. */
  async #lookFor(charge: OpenCharge | undefined, moments: readonly number[]): Promise<'paid' | 'unknown'> {
    const { clock } = this.#services
    const start = clock.now()
    for (const moment of moments) {
      await pause(Math.max(start + moment - clock.now(), 0), clock)
      const balance = (await this.#look().catch(() => null)) ?? null
      // Meanwhile an answer may have come, or another payment.
      if (this.#open === charge) this.#receipt = { balance, wasInDoubt: true }
      if (charge?.goal == null) break
      if (charge.hasArrived(balance)) return this.#arrived(charge, balance, true)
    }
    return 'unknown'
  }

  async #arrived(charge: OpenCharge, found: Balance | null, wasInDoubt: boolean): Promise<'paid'> {
    const { balance, checks, offers } = this.#services
    // It is known already.
    if (this.#open !== charge) return 'paid'
    await this.#forget()
    const { userId, payment } = charge
    this.#receipt = { balance: found, wasInDoubt, payment }
    if (found) balance.set(found)
    // Nobody waits for it: that the money has come is known.
    else balance.refresh().catch(() => {})
    if (payment.offer) await offers.forget(userId, payment.offer.offer)
    await checks.rememberPayment(userId)
    return 'paid'
  }

  async #forget() {
    this.#open = undefined
    await this.#services.store.remove('open_charge').catch(raiseLater)
  }

  /** The balance, or nothing where it can't be told. Fails without a connection. */
  async #look() {
    const { balance, clock } = this.#services
    const answer = balance.refresh().then((found) => {
      this.#found = found
      return found
    })
    try {
      return await within(patience, answer, clock)
    } catch (error) {
      if (error instanceof NoConnectionError) throw error
      return undefined
    }
  }
}

export const funds = new Token<Funds>('Funds')
