import type { Clock, Release } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { type ConnectivityWatcher, NoConnectionError, nextChance } from '#core/network/index.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Balance } from '#data/models/funds.ts'
import type { AccountChecks } from './account-checks.ts'
import type { AttachedOffers } from './attached-offers.ts'
import { OpenCharge } from './open-charge.ts'
import type { Payment } from './payment.ts'

/** What is known of a payment whose money may have gone. */
export interface Fate {
  readonly type: 'paid' | 'unknown'
  readonly payment: Payment
  /** What the customer has now; null where the marketplace doesn't tell it. */
  readonly balance: Balance | null
}

interface Services {
  readonly user: Pick<StoredUser, 'getStoredUserId'>
  readonly checks: Pick<AccountChecks, 'rememberPayment'>
  readonly balance: Pick<CustomerBalance, 'listen' | 'refresh' | 'giveUp' | 'set' | 'isInDoubt'>
  readonly offers: Pick<AttachedOffers, 'forget'>
  readonly store: SecuredStore
  readonly clock: Clock
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  /** A payment whose answer was lost has arrived: the balance tells it. */
  tellArrival(payment: Payment): void
}

/** In ms: how long the marketplace may still be at a payment, after it was sent and after its answer got lost. */
const longestSilence = 120_000
const lastSteps = 30_000
/** In ms after the app's start, or another tap: when the balance is looked at for the payment before. */
const looksAtLeftOver = [0, 3_000, 10_000]
/** In ms. A look at the balance that takes longer doesn't keep the customer waiting. */
const patience = 10_000

/**
 * Follows the last payment until it is known what has become of it, by the balance where its answer is lost. The device
 * remembers it too: a phone may end the app at any moment.
 */
export class LastCharge {
  /** Somebody waits for it, and tells the customer. */
  isAwaited = false
  #open?: OpenCharge
  /** The one before, where it was open when this one was sent. */
  #before?: OpenCharge
  /** The last one that has arrived: whoever asks for a payment that isn't open any more hears of it. */
  #arrived?: Fate
  /** In ms: until then it may still be on its way, and another one would be the second. */
  #until = 0
  #stopLooking: Release = () => {}
  readonly #remembered: CustomerEntries<OpenCharge>

  constructor(private readonly services: Services) {
    const { balance, connectivity, store } = services
    this.#remembered = new CustomerEntries(store, 'open_charge', OpenCharge)
    // Whoever asks for the balance may be the first to see that the money has come.
    balance.listen((found) => {
      if (this.isInDoubt && this.#open!.hasArrived(found)) this.arrive(this.#open!, found, true).catch(raiseLater)
    })
    connectivity.listenForNews((state) => {
      if (this.isInDoubt && state === 'CONNECTED') balance.refresh().catch(() => {})
    })
  }

  /** Nothing where it is known what has become of it. */
  get open() {
    return this.#open
  }

  get isInDoubt() {
    return !this.isAwaited && !!this.#open
  }

  get #mayBeOnItsWay() {
    return this.services.clock.now() < this.#until
  }

  /** Brings back the payment that the app's last run has left behind, or another window. */
  async recall() {
    const charge = await this.#remembered.find(await this.services.user.getStoredUserId())
    if (charge && !this.#open) this.#follow(charge, charge.until)
  }

  /** It is about to be sent. */
  begin(charge: OpenCharge) {
    this.#before = this.#open
    return this.#remember(charge.userId, charge, this.services.clock.now() + longestSilence)
  }

  /** Its answer got lost. */
  async doubt(charge: OpenCharge) {
    if (this.#open === charge) await this.#remember(charge.userId, charge, this.services.clock.now() + lastSteps)
  }

  /** It took nothing. The one before may still arrive. */
  async drop(charge: OpenCharge) {
    if (this.#open === charge) await this.#remember(charge.userId, this.#before)
  }

  /**
   * Before another payment: what has become of the one that was open at the tap for it. Nothing where none can be on its way
   * any more.
   */
  async settle(charge: OpenCharge | undefined, found: Balance | undefined): Promise<Fate | undefined> {
    if (!charge) return
    // Somebody else has just seen it arrive: whoever tapped didn't know.
    if (this.#open !== charge) return this.#arrived
    // Without seeing the balance, the next one could be the second.
    if (!found) return { type: 'unknown', payment: charge.payment, balance: null }
    if (charge.hasArrived(found)) return this.arrive(charge, found, true)
    // As where the app ended just after it was sent.
    if (this.#mayBeOnItsWay) return this.lookFor()
  }

  /** The next start needn't tell the customer of it. */
  async endFollowUp() {
    if (this.isInDoubt && !this.#mayBeOnItsWay) await this.#remembered.remove(this.#open!.userId)
  }

  /** Whether the balance has risen by it. That is looked at in these moments, and as soon as the network is back. */
  async lookFor(moments: readonly number[] = looksAtLeftOver): Promise<Fate> {
    const { clock } = this.services
    const charge = this.#open
    if (!charge) return this.#arrived!
    const start = clock.now()
    let balance: Balance | null = null
    for (let i = 0; i < moments.length; ) {
      if (await nextChance(this.services, Math.max(start + moments[i]! - clock.now(), 0))) i++
      balance = (await this.look().catch(() => null)) ?? null
      // Meanwhile an answer may have come, or another payment.
      if (this.#open !== charge) return this.#arrived!
      if (charge.goal === null) break
      if (charge.hasArrived(balance)) return this.arrive(charge, balance, true)
    }
    return { type: 'unknown', payment: charge.payment, balance }
  }

  /** The money has come: its answer says so, or else the balance. */
  async arrive(charge: OpenCharge, found: Balance | null, wasInDoubt: boolean): Promise<Fate> {
    const { balance, checks, offers, tellArrival } = this.services
    // It is known already.
    if (this.#open !== charge) return this.#arrived!
    const { userId, payment } = charge
    const fate = { type: 'paid', payment, balance: found } as const
    this.#arrived = fate
    await this.#remember(userId)
    if (wasInDoubt) tellArrival(payment)
    if (found) balance.set(found)
    // Nobody waits for it: that the money has come is known.
    else balance.refresh().catch(() => {})
    if (payment.offer) await offers.forget(userId, payment.offer.offer)
    await checks.rememberPayment(userId)
    return fate
  }

  /** The balance, or nothing where it can't be told. Fails without a connection. */
  async look(): Promise<Balance | undefined> {
    const { balance, clock } = this.services
    try {
      const found = await within(patience, balance.refresh(), clock)
      if (!found) balance.giveUp()
      return found
    } catch (error) {
      if (error instanceof NoConnectionError) throw error
      return undefined
    }
  }

  async #remember(userId: number, charge?: OpenCharge, until = 0) {
    this.#follow(charge, until)
    // A device that can't remember it changes nothing about the payment.
    const entry = charge?.with({ until })
    await (entry ? this.#remembered.put(userId, entry) : this.#remembered.remove(userId)).catch(raiseLater)
  }

  #follow(charge: OpenCharge | undefined, until: number) {
    const { balance, clock } = this.services
    this.#open = charge
    this.#until = until
    balance.isInDoubt = !!charge
    this.#stopLooking()
    if (!charge) return
    // Where nobody waits for it any more, customers still read what they have.
    this.#stopLooking = clock.every(20_000, () => {
      if (this.isInDoubt) balance.refresh().catch(() => {})
      if (clock.now() >= until) this.#stopLooking()
    })
  }
}
