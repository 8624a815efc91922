import type { Advisor } from '../advisors/advisor.ts'
import type { Advisors } from '../advisors/advisors.ts'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'
import { type Customer, nameOf } from './customers.ts'
import { pointsOf } from './points.ts'
import {
  type Bill,
  cents,
  isNewcomer,
  isOpen,
  isWaiting,
  minutesFor,
  minutesGivenBy,
  offersOf,
  priceOf,
} from './prices.ts'
import { type HeldOffer, type Kind, Meter, type Payment, type PlaceInLine, type Session } from './records.ts'
import { longestReservation, Reservations } from './reservations.ts'
import { extendStreak } from './streaks.ts'
import { setTierPoints } from './tiers.ts'

/** Why a conversation ended, by the numbers that the app has for it. */
const endReason = { customerLeft: 12, customerBeganAnother: 22 } as const

/**
 * Everything that changes more than one thing of a customer happens here, in one step and once. Each booking shows on
 * `/sandbox`.
 */
export class Ledger {
  readonly world: World
  /** Told of every conversation that has ended, and of every customer whose turn it is. */
  readonly whenEnded: ((session: Session) => void)[] = []
  readonly whenReady: ((request: PlaceInLine) => void)[] = []
  readonly #reservations: Reservations
  // Each kind of record has numbers of its own, so that an id in the wrong place is found out at once.
  readonly #nextSession = countFrom(9001)
  readonly #nextTransaction = countFrom(700_001)
  readonly #nextRequest = countFrom(4001)
  readonly #nextPointsEntry = countFrom(60_001)

  constructor(readonly advisors: Advisors) {
    this.world = advisors.world
    this.#reservations = new Reservations(advisors.attendance, this.world.clock, (request) => {
      request.state = 'over'
      this.#book(request.customer, `missed ${request.advisor.name}`, { request: request.id })
    })
    advisors.attendance.serveNext = (advisor) => this.#serveNext(advisor)
  }

  /** What so many minutes cost. The same rule stands behind quotes, paid time, charges and the history. */
  priceOf(customer: Customer, advisor: Advisor, minutes: number): Bill {
    return priceOf(customer, advisor, minutes, this.#now)
  }

  /** The whole minutes that the balance pays for, or another sum. */
  minutesFor(customer: Customer, advisor: Advisor, funds = customer.balance): number {
    return minutesFor(customer, advisor, funds, this.#now)
  }

  /** The whole minutes that the customer can still talk, also in the middle of a conversation, with more money or without. */
  minutesLeft(customer: Customer, advisor: Advisor, addedFunds = 0): number {
    const covered = this.minutesFor(customer, advisor)
    const bought = this.minutesFor(customer, advisor, customer.balance + addedFunds) - covered
    const running = customer.sessions.find((session) => session.advisor === advisor && session.endedAt === null)
    if (!running) return covered + bought
    const secondsLeft = running.paidSeconds - running.meter.ran(this.#now) / 1000
    return Math.max(Math.floor(secondsLeft / 60), 0) + bought
  }

  /** A new conversation. Its meter stands still until somebody lets it run. */
  begin(customer: Customer, advisor: Advisor, kind: Kind, { isPaidLater = false } = {}): Session {
    for (const running of customer.sessions) this.end(running, endReason.customerBeganAnother)
    if (!this.reserve(customer, advisor)) throw refusal(409, { Message: 'AdvisorUnavailable' })
    this.#reservations.use(advisor)
    this.advisors.attendance.take(advisor, customer)
    const session: Session = {
      id: this.#nextSession(),
      transactionId: this.#nextTransaction(),
      customer,
      advisor,
      kind,
      createdAt: this.#now,
      meter: new Meter(),
      paidSeconds: this.minutesFor(customer, advisor) * 60,
      endedAt: null,
      endReason: null,
      bill: null,
      isPaidLater,
      lines: [],
      rating: null,
      technicalRating: null,
    }
    customer.sessions.push(session)
    const request = customer.requests.find((each) => each.advisor === advisor && each.state === 'ready')
    if (request) Object.assign(request, { state: 'talking', session })
    this.#book(customer, `${kind} with ${advisor.name} begins`, { session: session.id })
    return session
  }

  /** Ends a conversation, however many ask for it. Without a bill it never came about. */
  end(session: Session, reason: number) {
    if (session.endedAt !== null) return
    const now = this.#now
    const { customer, advisor, meter } = session
    meter.stop(now)
    const hasBegun = meter.ran(now) > 0
    Object.assign(session, { endedAt: now, endReason: reason, bill: hasBegun ? this.#charge(session) : null })
    this.#payBack(session)
    for (const request of customer.requests) if (request.session === session) request.state = 'over'
    this.#book(customer, `${session.kind} with ${advisor.name} ends`, {
      session: session.id,
      reason,
      bill: session.bill,
      balance: customer.balance,
    })
    for (const tell of this.whenEnded) tell(session)
    this.advisors.attendance.release(advisor)
  }

  #charge({ customer, advisor, kind, meter }: Session): Bill {
    const now = this.#now
    // The last seconds before an end that comes late aren't the customer's.
    const minutes = Math.min(Math.floor(meter.seconds(now) / 60), this.minutesFor(customer, advisor))
    const bill = this.priceOf(customer, advisor, minutes)
    const given = minutesGivenBy(advisor, customer, now)
    customer.promoMinutes -= Math.max(bill.freeMinutes - given, 0)
    if (bill.freeMinutes > 0) for (const offer of offersOf(advisor, customer, now)) offer.redeemedAt = now
    customer.balance = cents(customer.balance - bill.total)
    if (isNewcomer(customer) && minutes > bill.freeMinutes) customer.firstBilledMinuteDate = new Date(now).toISOString()
    this.earn(customer, Math.floor(bill.total), kind === 'chat' ? 'Chat reading' : 'Call reading')
    this.earn(customer, extendStreak(customer, bill, now), `${customer.streakDays} days in a row`)
    return bill
  }

  /** Who pays later pays for no more than they had: the rest of what was charged goes back to their card. */
  #payBack(session: Session) {
    const { customer, bill } = session
    const payments = customer.payments.filter((payment) => payment.session === session && payment.isPaidLater)
    let unused = payments.reduce((sum, { amount }) => sum + amount, 0) - (bill?.total ?? 0)
    for (const payment of payments.reverse()) {
      const back = cents(Math.max(Math.min(payment.amount, unused), 0))
      unused -= back
      payment.amount = cents(payment.amount - back)
      customer.balance = cents(customer.balance - back)
    }
    customer.payments = customer.payments.filter(({ amount, isPaidLater }) => amount > 0 || !isPaidLater)
  }

  /** A place in an advisor's line. */
  getInLine(customer: Customer, advisor: Advisor, kind: Kind, { ahead = 0, hours = 24 } = {}): PlaceInLine {
    const request: PlaceInLine = {
      id: this.#nextRequest(),
      customer,
      advisor,
      kind,
      ahead,
      requestedAt: this.#now,
      expiresAt: this.#now + hours * 3600_000,
      state: 'waiting',
      session: null,
    }
    customer.requests.push(request)
    this.#book(customer, `gets in line for ${advisor.name}`, { request: request.id, ahead })
    return request
  }

  /** The advisor waits for this customer for a while. Who doesn't come loses the place. */
  makeReady(request: PlaceInLine) {
    if (request.state !== 'waiting') return
    const { customer, advisor } = request
    request.state = 'ready'
    request.expiresAt = this.#now + longestReservation
    this.#reservations.make(customer, advisor, request)
    this.#book(customer, `${advisor.name} is ready`, { request: request.id })
    for (const tell of this.whenReady) tell(request)
  }

  leaveLine(request: PlaceInLine) {
    const wasReady = request.state === 'ready'
    request.state = 'over'
    this.#book(request.customer, `leaves the line for ${request.advisor.name}`, { request: request.id })
    if (wasReady) this.#reservations.cancel(request.advisor)
  }

  /** Keeps an advisor free for a customer who is about to begin. False when others have them. */
  reserve(customer: Customer, advisor: Advisor): boolean {
    const { attendance } = this.advisors
    if (attendance.customerOf(advisor)) return attendance.customerOf(advisor) === customer
    if (!attendance.isReachable(advisor)) return false
    this.#reservations.make(customer, advisor)
    return true
  }

  /** True when somebody in the advisor's line takes the place that has become free. */
  #serveNext(advisor: Advisor): boolean {
    const waiting = this.world.customers.all
      .flatMap(({ requests }) => requests)
      .filter((request) => request.advisor === advisor && request.state === 'waiting' && request.expiresAt > this.#now)
      .sort((a, b) => a.ahead - b.ahead || a.requestedAt - b.requestedAt)
    const [next] = waiting
    if (!next) return false
    if (next.ahead === 0) this.makeReady(next)
    else for (const request of waiting) request.ahead--
    return true
  }

  /** The running conversation ends, and nobody waits for the customer. Places in line, mail and money stay. */
  signOut(customer: Customer) {
    for (const session of customer.sessions) this.end(session, endReason.customerLeft)
    this.#reservations.cancelLocksOf(customer)
  }

  /** Money comes in, and with it the offer that the payment names, if that waited for so much. */
  topUp(customer: Customer, made: Pick<Payment, 'amount' | 'method'> & Partial<Payment>, offerId?: number | null) {
    const payment: Payment = { session: null, ...made, id: this.#nextTransaction(), at: this.#now }
    const { amount } = payment
    customer.payments.push(payment)
    customer.balance = cents(customer.balance + amount)
    customer.isAvsReqd = false
    this.#book(customer, `adds $${amount.toFixed(2)}`, { payment: payment.id, balance: customer.balance })
    const named = customer.offers.find((offer) => offer.id === offerId && isWaiting(offer, this.#now))
    if (named && amount >= named.qualifier) this.#payOut(customer, named)
    return payment
  }

  /** Pays an offer out, or lets it wait for the payment that it asks for. Undefined when the customer has no such offer. */
  redeem(customer: Customer, offerId: number): HeldOffer | undefined {
    const offer = customer.offers.find((each) => each.id === offerId && isOpen(each, this.#now))
    if (!offer || offer.isRefused) return undefined
    offer.attachedAt ??= this.#now
    if (offer.qualifier === 0) this.#payOut(customer, offer)
    return offer
  }

  #payOut(customer: Customer, offer: HeldOffer) {
    const { kind, amount } = offer.reward
    offer.redeemedAt = this.#now
    if (kind === 'money') this.#give(customer, amount, offer.title)
    else customer.promoMinutes += amount
    this.#book(customer, `redeems “${offer.title}”`, { offer: offer.id, balance: customer.balance })
  }

  /** Money from the marketplace itself. The history names it, or the balance would be more than what it tells. */
  #give(customer: Customer, amount: number, gift: string) {
    customer.payments.push({ id: this.#nextTransaction(), at: this.#now, amount, method: null, session: null, gift })
    customer.balance = cents(customer.balance + amount)
  }

  earn(customer: Customer, points: number, why: string) {
    if (!customer.isInRewards || points <= 0) return
    setTierPoints(customer, customer.tierPoints + points, this.#now)
    this.#enterPoints(customer, points, why)
  }

  /** Buys a reward. False when there aren't enough points. */
  spend(customer: Customer, reward: { id: string; name: string; points: number; balance?: number }): boolean {
    if (reward.points <= 0 || pointsOf(customer).available < reward.points) return false
    if (reward.balance) this.#give(customer, reward.balance, reward.name)
    this.#enterPoints(customer, -reward.points, reward.name, reward.id)
    return true
  }

  #enterPoints(customer: Customer, points: number, why: string, rewardId: string | null = null) {
    customer.points.push({ id: this.#nextPointsEntry(), at: this.#now, points, why, rewardId, isPending: false })
    this.#book(customer, `${points > 0 ? 'earns' : 'spends'} ${Math.abs(points)} points`, { why })
  }

  get #now() {
    return this.world.clock.now()
  }

  #book(customer: Customer, name: string, content: object) {
    this.world.reports.add('ledger', `${nameOf(customer)}: ${name}`, content)
  }
}

const countFrom = (first: number) => () => first++
