import type { Clock, Release, Stateful } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, NoConnectionError, path } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import { AddFundsRequest, AdditionalFundsInfo, Balance } from '#data/models/funds.ts'
import type { DeviceRisk } from './device-risk.ts'
import { isWallet, type Payment } from './payment.ts'
import type { WalletPayments } from './wallet-payments.ts'

/**
 * What came of a charge. Where it is `unknown`, the money may have gone: look at the balance, never charge again blindly.
 * `notQualified` is said of the offer; nothing was charged then, nor when it was `refused` or `cancelled`.
 */
export type ChargeOutcome = 'paid' | 'refused' | 'notQualified' | 'cancelled' | 'unknown'

interface Services {
  readonly api: ApiClient
  readonly platform: PlatformName
  readonly user: Pick<StoredUser, 'getStoredUserId' | 'change' | 'onCustomerGone'>
  readonly accounts: Pick<UserAccounts, 'refreshCurrentUser'>
  readonly balance: Pick<CustomerBalance, 'refresh' | 'set'>
  readonly offers: Pick<Offers, 'attachOffer'>
  readonly risk: Pick<DeviceRisk, 'sessionId'>
  readonly wallet: WalletPayments
  /** Whether the card processor wants to know the device. */
  readonly checksDevice: boolean
  readonly clock: Clock
}

/** In ms after a payment whose answer is lost: when the balance is looked at. */
const looks = [0, 3_000, 10_000, 30_000]
/** In ms. A look at the balance that takes longer doesn't keep the customer waiting. */
const patience = 10_000

/** The one place that charges customers, one payment at a time. Its state tells whether one is on its way. */
export class Funds implements Stateful<boolean> {
  readonly #services: Services
  readonly #listeners = new Set<(isCharging: boolean) => void>()
  /** Offers that wait for a payment. The marketplace refuses to be asked for one again. */
  readonly #attached = new Set<number>()
  #isCharging = false
  /** What the customer had after the last payment; null where the marketplace hasn't told it yet. */
  balanceAfter: Balance | null = null
  /** The answer to the last payment was lost, so that only the balance could tell. */
  wasInDoubt = false
  /** What the balance has to reach for the last payment to have arrived; nothing where it wasn't known before. */
  #goal?: number

  constructor(services: Services) {
    this.#services = services
    services.user.onCustomerGone(() => {
      this.#attached.clear()
      this.#goal = undefined
      this.balanceAfter = null
    })
  }

  get state() {
    return this.#isCharging
  }

  readonly listen = (listener: (isCharging: boolean) => void): Release => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Fails only before anything was charged. While another payment is on its way, nothing happens. */
  async charge(payment: Payment, securityCode?: string): Promise<ChargeOutcome> {
    return (await this.#alone(() => this.#charge(payment, securityCode))) ?? 'cancelled'
  }

  /** Looks again whether the last payment has arrived, where that was unknown. */
  async confirm(): Promise<'paid' | 'unknown'> {
    return (await this.#alone(async () => ((await this.#hasArrived()) ? 'paid' : 'unknown'))) ?? 'unknown'
  }

  async #alone<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (this.#isCharging) return
    this.#tell(true)
    try {
      return await work()
    } finally {
      this.#tell(false)
    }
  }

  #tell(isCharging: boolean) {
    this.#isCharging = isCharging
    for (const listener of [...this.#listeners]) listener(isCharging)
  }

  async #charge(payment: Payment, securityCode?: string): Promise<ChargeOutcome> {
    const { user, risk, checksDevice } = this.#services
    const id = await user.getStoredUserId()
    const { method, amount, offer } = payment
    if (offer && !(await this.#attach(offer.offer.id))) return 'notQualified'
    const [before, deviceSession] = await Promise.all([
      this.#look(),
      checksDevice && !isWallet(method) ? risk.sessionId() : null,
    ])
    this.balanceAfter = null
    this.wasInDoubt = false
    this.#goal = before?.monetary == null ? undefined : before.monetary + amount
    const outcome = isWallet(method)
      ? await this.#chargeWallet(id, payment)
      : await this.#settle(id, this.#chargeAccount(id, payment, securityCode, deviceSession))
    if (outcome === 'paid') await this.#rememberPayment(id)
    if (outcome === 'paid' && offer) this.#attached.delete(offer.offer.id)
    // The reason may be a check that the marketplace asks for only now.
    if (outcome === 'refused') await within(patience, this.#learnChecks(id), this.#services.clock)
    return outcome
  }

  async #attach(offerId: number) {
    if (this.#attached.has(offerId)) return true
    const isAttached = await this.#services.offers.attachOffer(offerId)
    if (isAttached) this.#attached.add(offerId)
    return isAttached
  }

  #chargeAccount(id: number, payment: Payment, cvvCode?: string, checkoutComDeviceId?: string | null) {
    const { method, amount, source, rechargeMethod, minutes, offer } = payment
    const { api, platform } = this.#services
    const request = new AddFundsRequest({
      amount,
      cvvCode,
      userAccountId: method.id,
      eventSource: platform,
      offerId: offer?.offer.id,
      additionalFundsInfo: new AdditionalFundsInfo({
        priceBucketMinutes: minutes === undefined ? null : String(Math.trunc(minutes)),
        source,
        rechargeMethod,
      }),
      checkoutComDeviceId,
    })
    return api.post(path`users/${id}/balance`, request)
  }

  async #chargeWallet(id: number, { amount }: Payment): Promise<ChargeOutcome> {
    const { wallet } = this.#services
    const leave = await wallet.openSheet(amount).catch(() => 'failed' as const)
    if (leave === 'failed') return 'refused'
    if (!leave) return 'cancelled'
    const settling = this.#settle(id, wallet.charge(amount, leave))
    // The sheet doesn't wait as long as a lost answer may take.
    const soon = await within(patience, settling, this.#services.clock)
    wallet.closeSheet(soon && soon !== 'unknown' ? soon === 'paid' : undefined)
    return settling
  }

  /** Only a refusal says that nothing was charged, and only an answer that the money has come. */
  async #settle(id: number, call: Promise<{ readonly body: unknown }>): Promise<'paid' | 'refused' | 'unknown'> {
    try {
      const { body } = await call
      // A text comes from somebody on the way, not from the marketplace.
      if (typeof body !== 'string') {
        await this.#take(id, body)
        return 'paid'
      }
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      if (error.code >= 400 && error.code < 500) return 'refused'
    }
    return (await this.#hasArrived()) ? 'paid' : 'unknown'
  }

  /** The answer to a payment is the new balance. Where it is missing, the balance is asked for; nobody waits for that. */
  async #take(id: number, body: unknown) {
    const { balance, user } = this.#services
    try {
      const paid = Balance.fromJson(body)
      // Somebody else may have signed in meanwhile.
      if (paid.monetary !== null && (await user.getStoredUserId()) === id) {
        this.balanceAfter = paid
        return balance.set(paid)
      }
    } catch {}
    balance.refresh().catch(() => {})
  }

  async #hasArrived() {
    this.wasInDoubt = true
    const goal = this.#goal
    const start = this.#services.clock.now()
    for (const moment of looks) {
      await this.#wait(start + moment - this.#services.clock.now())
      const found = await this.#look().catch(() => null)
      if (goal === undefined) return false
      // Sums of cents aren't exact.
      if (found?.monetary != null && found.monetary > goal - 0.005) {
        this.balanceAfter = found
        return true
      }
    }
    return false
  }

  #wait(milliseconds: number) {
    return new Promise<void>((resolve) => this.#services.clock.after(Math.max(milliseconds, 0), resolve))
  }

  /** The balance, or nothing where it can't be told. Fails without a connection. */
  async #look() {
    try {
      return await within(patience, this.#services.balance.refresh(), this.#services.clock)
    } catch (error) {
      if (error instanceof NoConnectionError) throw error
      return undefined
    }
  }

  async #rememberPayment(id: number) {
    const { user } = this.#services
    try {
      const customer = await user.change(id, (stored) => stored.with({ hasAddedFundsInPast: true }))
      if (customer?.isAvsReqd || customer?.isCvnReqd) void this.#learnChecks(id)
    } catch (error) {
      raiseLater(error)
    }
  }

  /** What the marketplace asks for with the next payment. */
  async #learnChecks(id: number) {
    const { user, accounts } = this.#services
    try {
      const { isAvsReqd, isCvnReqd } = await accounts.refreshCurrentUser(id)
      await user.change(id, (stored) => stored.with({ isAvsReqd, isCvnReqd }))
    } catch {}
  }
}

export const funds = new Token<Funds>('Funds')
