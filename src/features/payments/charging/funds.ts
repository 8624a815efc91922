import { type Clock, type Release, SharedState } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import {
  type ApiClient,
  ApiError,
  type ConnectivityWatcher,
  isRefusal,
  NoConnectionError,
  nextChance,
  RequestTimeoutError,
} from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { remember } from '#core/platform/remember.ts'
import { CustomerEntries, type SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import { isWallet } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Balance } from '#data/models/funds.ts'
import type { AccountChecks } from './account-checks.ts'
import type { AttachedOffers } from './attached-offers.ts'
import { chargeAccount, readBalance } from './charge-account.ts'
import type { DeviceRisk } from './device-risk.ts'
import { OpenCharge } from './open-charge.ts'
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
  /** The one that has arrived. */
  readonly payment?: Payment
}

type Answer = { readonly body: unknown }

interface Services {
  readonly api: ApiClient
  readonly platform: PlatformName
  readonly user: Pick<StoredUser, 'getStoredUserId' | 'hasStoredUser'>
  readonly checks: Pick<AccountChecks, 'refresh' | 'rememberPayment'>
  readonly balance: Pick<CustomerBalance, 'state' | 'listen' | 'refresh' | 'giveUp' | 'set' | 'isInDoubt'>
  readonly offers: Pick<AttachedOffers, 'attach' | 'forget'>
  readonly store: SecuredStore
  readonly risk: Pick<DeviceRisk, 'sessionId'>
  readonly wallet: WalletPayments
  /** Whether the card processor wants to know the device. */
  readonly checksDevice: boolean
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  /** Says that the customer has to wait longer than usual, until the answer is called. */
  tellDelay(): Release
  /** A payment whose answer was lost has arrived: the balance tells it. */
  tellArrival(payment: Payment): void
}

/** In ms after a payment whose answer is late, or lost: when the balance is looked at. */
const looksWhileLate = [0, 20_000, 40_000]
const looks = [0, 3_000, 10_000, 30_000]
const looksAtLeftOver = [0, 3_000, 10_000]
/** In ms: how long the marketplace may still be at a payment, after it was sent and after its answer got lost. */
const longestSilence = 120_000
const lastSteps = 30_000
/** In ms. A look at the balance that takes longer doesn't keep the customer waiting. */
const patience = 10_000

/** The one place that charges customers, one payment at a time. Its state tells whether one is on its way. */
export class Funds extends SharedState<boolean> {
  readonly #services: Services
  /** Until it is known what has become of it. The device remembers it too: a phone may end the app at any moment. */
  #open?: OpenCharge
  readonly #remembered: CustomerEntries<OpenCharge>
  /** In ms: until then the open one may still be on its way, and another one would be the second. */
  #until = 0
  #stopLooking: Release = () => {}
  #receipt: Receipt = { balance: null }

  constructor(services: Services) {
    super(false)
    this.#services = services
    const { balance, connectivity, store } = services
    this.#remembered = new CustomerEntries(store, 'open_charge', OpenCharge)
    // Whoever asks for the balance may be the first to see that the money has come.
    balance.listen((found) => {
      if (this.inDoubt && this.#open?.hasArrived(found)) this.#arrived(this.#open, found, true).catch(raiseLater)
    })
    connectivity.listenForNews((state) => {
      if (this.inDoubt && state === 'CONNECTED') balance.refresh().catch(() => {})
    })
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
    return (await this.#alone(async () => (this.#open ? this.#lookFor(this.#open, [0]) : 'paid'))) ?? 'unknown'
  }

  /** What became of a payment that was on its way when the app ended; nothing where there was none. */
  async followUp(): Promise<'paid' | 'unknown' | undefined> {
    if (!(await this.#services.user.hasStoredUser())) return
    await this.#recall()
    let isPaying = this.state
    if (isPaying || !this.#open) return
    const release = this.listen(() => {
      isPaying = true
    })
    const end = await this.#lookFor(this.#open, looksAtLeftOver).finally(release)
    // Whoever has paid meanwhile hears of it there.
    return isPaying ? undefined : end
  }

  /** The customer has read that it is unknown, and what they have: the next start needn't tell them again. */
  async endFollowUp() {
    const isOver = this.#until <= this.#services.clock.now()
    if (this.inDoubt && isOver) await this.#remembered.remove(this.#open!.userId)
  }

  /** Brings back the payment that the app's last run has left behind. */
  readonly #recall = remember(async () => {
    const charge = await this.#remembered.find(await this.#services.user.getStoredUserId())
    if (charge && !this.#open) this.#keep(charge, charge.until)
  })

  #keep(charge: OpenCharge | undefined, until: number) {
    const { balance, clock } = this.#services
    this.#open = charge
    this.#until = until
    balance.isInDoubt = !!charge
    this.#stopLooking()
    if (!charge) return
    // Where nobody waits for it any more, customers still read what they have.
    this.#stopLooking = clock.every(20_000, () => {
      if (this.inDoubt) balance.refresh().catch(() => {})
      if (clock.now() >= until) this.#stopLooking()
    })
  }

  async #remember(userId: number, charge?: OpenCharge, until = 0) {
    this.#keep(charge, until)
    // A device that can't remember it changes nothing about the payment.
    const entry = charge?.with({ until })
    await (entry ? this.#remembered.put(userId, entry) : this.#remembered.remove(userId)).catch(raiseLater)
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
    await this.#recall().catch(raiseLater)
    if (offer && !(await offers.attach(userId, offer.offer))) return 'notQualified'
    let [before, checkoutComDeviceId] = await Promise.all([
      this.#look(),
      checksDevice && !isWallet(method) ? risk.sessionId() : null,
    ])
    let last = this.#open
    if (last && !before) {
      // Nobody knows yet what became of the last payment: without seeing the balance, this one could be the second.
      this.#receipt = { balance: null }
      return 'unknown'
    }
    if (last && !last.hasArrived(before) && clock.now() < this.#until) {
      // It may still be on its way, as where the app ended just after it was sent.
      if ((await this.#lookFor(last, looksAtLeftOver)) === 'unknown') return 'unknown'
      before = this.#receipt.balance ?? undefined
    }
    if (last?.hasArrived(before)) {
      await this.#arrived(last, before!, true)
      // The customer pays again because nobody has told them.
      if (last.payment.servesFor(payment)) return 'paid'
      last = undefined
    }
    const had = (before ?? balance.state)?.monetary
    const charge = new OpenCharge({ userId, payment, goal: had == null ? undefined : had + amount })
    this.#receipt = { balance: null }
    const send = () => chargeAccount(api, platform, userId, payment, { cvvCode, checkoutComDeviceId })
    const outcome = await (isWallet(method) ? this.#chargeWallet(charge) : this.#settle(charge, send))
    if (outcome === 'refused') {
      // This one took nothing. The last may still arrive.
      await this.#remember(userId, last)
      // The reason may be a check that the marketplace asks for only now.
      await within(patience, checks.refresh(userId), clock)
    }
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
    await this.#remember(charge.userId, charge, this.#services.clock.now() + longestSilence)
    return this.#outcomeOf(charge, send())
  }

  async #outcomeOf(charge: OpenCharge, call: Promise<Answer>): Promise<'paid' | 'refused' | 'unknown'> {
    const { clock, tellDelay } = this.#services
    const answer = this.#answerTo(charge, call)
    const soon = await within(patience, answer, clock)
    if (soon) return soon
    const endDelay = tellDelay()
    try {
      // An answer that is late may be lost: the money tells it sooner.
      const late = soon === undefined && (await Promise.race([answer, this.#lookFor(charge, looksWhileLate)]))
      if (late === 'paid' || late === 'refused') return late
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
      const isSilent = error instanceof RequestTimeoutError
      if (isRefusal(error)) return 'refused'
      if (!isSilent && this.#open === charge)
        await this.#remember(charge.userId, charge, this.#services.clock.now() + lastSteps)
      return null
    }
  }

  /** Whether the balance has risen by the payment. It is looked at in these moments, and as soon as the network is back. */
  async #lookFor(charge: OpenCharge, moments: readonly number[]): Promise<'paid' | 'unknown'> {
    const { clock } = this.#services
    const start = clock.now()
    for (let i = 0; i < moments.length; ) {
      if (await nextChance(this.#services, Math.max(start + moments[i]! - clock.now(), 0))) i++
      const balance = (await this.#look().catch(() => null)) ?? null
      // Meanwhile an answer may have come, or another payment.
      if (this.#open !== charge) return 'paid'
      this.#receipt = { balance }
      if (charge.goal === null) break
      if (charge.hasArrived(balance)) return this.#arrived(charge, balance, true)
    }
    return 'unknown'
  }

  async #arrived(charge: OpenCharge, found: Balance | null, wasInDoubt: boolean): Promise<'paid'> {
    const { balance, checks, offers, tellArrival } = this.#services
    // It is known already.
    if (this.#open !== charge) return 'paid'
    const { userId, payment } = charge
    this.#receipt = { balance: found, payment }
    await this.#remember(userId)
    if (wasInDoubt) tellArrival(payment)
    if (found) balance.set(found)
    // Nobody waits for it: that the money has come is known.
    else balance.refresh().catch(() => {})
    if (payment.offer) await offers.forget(userId, payment.offer.offer)
    await checks.rememberPayment(userId)
    return 'paid'
  }

  /** The balance, or nothing where it can't be told. Fails without a connection. */
  async #look() {
    const { balance, clock } = this.#services
    try {
      const found = await within(patience, balance.refresh(), clock)
      if (!found) balance.giveUp()
      return found
    } catch (error) {
      if (error instanceof NoConnectionError) throw error
      return undefined
    }
  }
}

export const funds = new Token<Funds>('Funds')
