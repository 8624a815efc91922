import { beforeEach, expect, test } from 'vitest'
import type { Advisor } from '../advisors/advisor.ts'
import { Advisors } from '../advisors/advisors.ts'
import { cardOf } from '../advisors/listing-forms.ts'
import { RealTime } from '../realtime/index.ts'
import { TestClock } from '../test-clock.ts'
import { World } from '../world.ts'
import type { Customer } from './customers.ts'
import { Ledger } from './ledger.ts'
import { bringPasts } from './pasts.ts'
import { pointsOf } from './points.ts'
import type { Session } from './records.ts'
import { chooseOffer, newcomersOffer } from './redeemable-offers.ts'
import { tierOf } from './tiers.ts'
import { identifierHeader } from './visitors.ts'

const minute = 60_000
let clock: TestClock
let ledger: Ledger
let clara: Customer
let olivia: Customer
let advisor: Advisor

beforeEach(() => {
  clock = new TestClock()
  const world = new World(clock)
  const advisors = new Advisors(world, new RealTime(clock))
  advisors.attendance.isLively = false
  ledger = new Ledger(advisors)
  bringPasts(ledger)
  ;[clara, olivia] = world.customers.all as [Customer, Customer]
  advisor = advisors.all.find((each) => !each.freeMinutes && !clara.favorites.has(each))!
  Object.assign(advisor, { pricePerMinute: 2, optedIntoOffers: true })
  advisors.attendance.change(advisor, 'available')
})

const stateOf = () => ledger.advisors.attendance.stateOf(advisor)

function talk(customer: Customer, ms: number): Session {
  const session = ledger.begin(customer, advisor, 'chat')
  session.meter.run(clock.now())
  clock.pass(ms)
  ledger.end(session, 1)
  return session
}

test.each([
  { who: 'whoever has paid before', has: {}, minutes: 5, costs: 10.99, buys: 12 },
  { who: 'a long conversation', has: {}, minutes: 10, costs: 20, buys: 12 },
  { who: 'a high tier', has: { tierPoints: 5000 }, minutes: 5, costs: 10, buys: 12 },
  { who: 'a holder of free minutes', has: { promoMinutes: 3 }, minutes: 5, costs: 4.99, buys: 15 },
  { who: 'a newcomer', has: { firstBilledMinuteDate: null, promoMinutes: 3 }, minutes: 5, costs: 4, buys: 15 },
  { who: 'whoever has too little for the fee', has: { balance: 2.5 }, minutes: 1, costs: 2.99, buys: 0 },
  {
    who: 'a newcomer without money',
    has: { firstBilledMinuteDate: null, promoMinutes: 3, balance: 0 },
    minutes: 3,
    costs: 0,
    buys: 3,
  },
])('$who pays $costs for $minutes minutes', ({ has, minutes, costs, buys }) => {
  Object.assign(clara, has)
  expect(ledger.priceOf(clara, advisor, minutes).total).toBe(costs)
  expect(ledger.minutesFor(clara, advisor)).toBe(buys)
  // Whatever the length, nobody ever owes money.
  for (let length = 0; length <= buys; length++)
    expect(ledger.priceOf(clara, advisor, length).total).toBeLessThanOrEqual(clara.balance)
})

test('the end of a conversation changes everything once', () => {
  const told: Session[] = []
  ledger.whenEnded.push((session) => told.push(session))
  const { available } = pointsOf(clara)
  const session = talk(clara, 5 * minute + 40_000)
  ledger.end(session, 2)
  expect(session).toMatchObject({ endReason: 1, bill: { minutes: 5, freeMinutes: 0, fee: 0.99, total: 10.99 } })
  expect(clara.balance).toBe(13.51)
  expect(pointsOf(clara).available).toBe(available + 10)
  expect(told).toEqual([session])
  expect(stateOf()).toBe('available')
})

test('an end that comes too late costs no more than what was paid for', () => {
  expect(talk(clara, 60 * minute).bill).toMatchObject({ minutes: 12, total: 24 })
  expect(clara.balance).toBe(0.5)
})

test('a pause isn’t paid for, and a conversation that never came about costs nothing', () => {
  const session = ledger.begin(clara, advisor, 'chat')
  session.meter.run(clock.now())
  // The app stops a chat whose time is up by its own clock.
  clock.pass(2 * minute - 400)
  session.meter.stop(clock.now())
  clock.pass(3 * minute)
  expect(ledger.minutesLeft(clara, advisor)).toBe(10)
  expect(ledger.minutesLeft(clara, advisor, 20)).toBe(20)
  ledger.end(session, 1)
  expect(session.bill!.minutes).toBe(2)

  const { balance } = clara
  const declined = ledger.begin(clara, advisor, 'chat')
  ledger.end(declined, 0)
  expect(declined.bill).toBeNull()
  expect(clara.balance).toBe(balance)
})

test('who pays later gets back what was charged beyond the conversation, and keeps the funds that they added', () => {
  const session = ledger.begin(clara, advisor, 'chat')
  const method = clara.paymentMethods[0]!
  ledger.topUp(clara, { amount: 50, method, session })
  const { balance } = clara
  const payments = [20, 6].map((amount) => ledger.topUp(clara, { amount, method, session, isPaidLater: true }))
  session.meter.run(clock.now())
  clock.pass(5 * minute)
  ledger.end(session, 1)
  expect(payments.map(({ amount }) => amount)).toEqual([10.99, 0])
  expect(clara.payments.at(-1)).toBe(payments[0])
  expect(clara.balance).toBe(balance)
})

test('a newcomer’s free minutes are used up first, and the first paid one ends their time as a newcomer', () => {
  const promised = () => newcomersOffer(olivia, clock.now())?.title
  olivia.balance = 10
  expect(promised()).toBe('3 free minutes')
  expect(talk(olivia, 2 * minute).bill).toMatchObject({ freeMinutes: 2, total: 0 })
  expect(olivia).toMatchObject({ promoMinutes: 1, firstBilledMinuteDate: null })
  expect(promised()).toBe('1 free minute')
  expect(talk(olivia, 2 * minute).bill).toMatchObject({ freeMinutes: 1, total: 2 })
  expect(olivia).toMatchObject({ promoMinutes: 0, firstBilledMinuteDate: expect.any(String) })
  expect(promised()).toBeUndefined()
})

test('a card promises free first minutes as long as the bill knows of them', () => {
  Object.assign(advisor, { freeMinutes: 3 })
  const headers = { [identifierHeader]: ledger.world.visitors.welcome(clara.id) }
  const seen = new Request('http://localhost/', { headers })
  const promised = () => cardOf(ledger.advisors, seen, advisor).offer?.shortDescription
  expect([promised(), talk(clara, 3 * minute).bill!.freeMinutes]).toEqual(['First 3 mins free', 3])
  expect([promised(), talk(clara, 3 * minute).bill!.freeMinutes]).toEqual([undefined, 0])
})

test('an advisor is there for one customer at a time', () => {
  const first = ledger.begin(clara, advisor, 'chat')
  expect(stateOf()).toBe('busy')
  expect(ledger.reserve(olivia, advisor)).toBe(false)
  expect(() => ledger.begin(olivia, advisor, 'chat')).toThrow()
  const second = ledger.begin(clara, advisor, 'chat')
  expect([first.endedAt, second.endedAt]).toEqual([clock.now(), null])
  ledger.signOut(clara)
  expect(second.endedAt).toBe(clock.now())

  expect(ledger.reserve(olivia, advisor)).toBe(true)
  expect(ledger.reserve(clara, advisor)).toBe(false)
  clock.pass(2 * minute)
  expect(stateOf()).toBe('available')
  ledger.reserve(olivia, advisor)
  ledger.signOut(olivia)
  expect(ledger.reserve(clara, advisor)).toBe(true)
})

test('who becomes free serves the next in line, who has two minutes to come', () => {
  const told: Customer[] = []
  ledger.whenReady.push(({ customer }) => told.push(customer))
  const running = ledger.begin(ledger.world.customers.all[5]!, advisor, 'call')
  const places = [ledger.getInLine(clara, advisor, 'chat'), ledger.getInLine(olivia, advisor, 'chat')]
  const states = () => places.map(({ state }) => state)
  ledger.end(running, 1)
  expect(states()).toEqual(['ready', 'waiting'])
  expect(stateOf()).toBe('busy')
  ledger.signOut(clara)
  expect(states()).toEqual(['ready', 'waiting'])
  clock.pass(2 * minute)
  expect(states()).toEqual(['over', 'ready'])
  expect(told).toEqual([clara, olivia])

  const session = ledger.begin(olivia, advisor, 'chat')
  expect(states()).toEqual(['over', 'talking'])
  ledger.end(session, 1)
  expect(states()).toEqual(['over', 'over'])
  expect(stateOf()).toBe('available')
})

test('strangers who came before are served before', () => {
  ledger.advisors.attendance.change(advisor, 'busy')
  const place = ledger.getInLine(clara, advisor, 'chat', { ahead: 1 })
  ledger.advisors.attendance.change(advisor, 'available')
  expect([place.state, stateOf()]).toEqual(['waiting', 'busy'])
  ledger.advisors.attendance.change(advisor, 'available')
  expect(place.state).toBe('ready')
  ledger.leaveLine(place)
  expect(stateOf()).toBe('available')
})

test.each([
  { choice: 'for a payment', pays: 20, balance: 49.5, promoMinutes: 0 },
  { choice: 'for a payment', pays: 19, balance: 43.5, promoMinutes: 0 },
  { choice: 'minutes for a payment', pays: 10, balance: 34.5, promoMinutes: 10 },
  { choice: 'at once', pays: 10, balance: 39.5, promoMinutes: 0 },
  { choice: 'refused', pays: 20, balance: 44.5, promoMinutes: 0 },
])('an offer "$choice" pays out once, with a payment of $pays', ({ choice, pays, ...expected }) => {
  chooseOffer(clara, choice, clock.now())
  // What the history doesn't tell of the balance.
  const unexplained = () => clara.payments.reduce((rest, { amount }) => rest - amount, clara.balance)
  const before = unexplained()
  const { id } = clara.offers.at(-1)!
  const pay = () => ledger.topUp(clara, { amount: pays, method: clara.paymentMethods[0]! }, id)
  expect(Boolean(ledger.redeem(clara, id))).toBe(choice !== 'refused')
  clara.isAvsReqd = true
  pay()
  expect(clara).toMatchObject({ ...expected, isAvsReqd: false })
  ledger.redeem(clara, id)
  pay()
  expect(clara.balance).toBe(expected.balance + pays)
  expect(unexplained()).toBeCloseTo(before)
})

test('points lead up the tiers, and are spent only where there are enough', () => {
  ledger.earn(clara, 3800, 'A present')
  expect([tierOf(clara).key, pointsOf(clara).available]).toEqual(['clarity', 5040])
  const reward = { id: 'reading-30', name: '$30 for your next reading', points: 5000, balance: 30 }
  expect([ledger.spend(clara, reward), ledger.spend(clara, reward)]).toEqual([true, false])
  expect([tierOf(clara).key, pointsOf(clara).available, clara.balance]).toEqual(['clarity', 40, 54.5])

  clara.isInRewards = false
  ledger.earn(clara, 100, 'A present')
  expect(pointsOf(clara).available).toBe(40)
})

test.each(['2026-12-31T12:00:00Z', '2027-01-03T02:00:00Z', '2027-03-01T00:10:00Z', '2028-02-29T23:50:00Z'])(
  'at %s the faithful customer’s past adds up',
  (time) => {
    clock = new TestClock(Date.parse(time))
    const world = new World(clock)
    bringPasts(new Ledger(new Advisors(world, new RealTime(clock))))
    const [{ sessions, payments, offers, balance, points, tierPoints }] = world.customers.all as [Customer]
    const monthsAgo = (at: number) =>
      (new Date(time).getFullYear() - new Date(at).getFullYear()) * 12 +
      new Date(time).getMonth() -
      new Date(at).getMonth()
    const entries = [...sessions.map(({ createdAt }) => createdAt), ...payments.map(({ at }) => at)].map(monthsAgo)
    expect([1, 2, 3, 4].map((month) => entries.filter((each) => each === month).length)).toEqual([43, 20, 0, 7])

    const chats = sessions.filter(({ kind }) => kind === 'chat')
    const withOne = chats.filter(({ advisor }) => advisor === chats.at(-1)!.advisor)
    expect([chats.length, withOne.length]).toEqual([45, 22])
    const paid = payments.reduce((sum, { amount }) => sum + amount, 0)
    expect(paid - sessions.reduce((sum, { bill }) => sum + bill!.total, 0)).toBeCloseTo(balance)
    expect(pointsOf({ points }).available).toBe(tierPoints)
    const open = offers.filter(({ endsAt, redeemedAt }) => endsAt > clock.now() && !redeemedAt)
    expect([open.length, offers.length]).toEqual([5, 50])
  },
)
