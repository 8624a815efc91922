import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { json } from '#core/values/index.ts'
import { CustomerBalance, customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import { onSnackBar } from '#ui/notices/snack-bar.ts'
import { registerPayments } from '../register.ts'
import { type PayingMarketplace, payingMarketplace, paymentMethod, paymentsIn } from '../test-payments.ts'
import { funds } from './funds.ts'
import { Payment } from './payment.ts'

let market: PayingMarketplace
beforeEach(async () => {
  market = await payingMarketplace()
})

const pay = (changes: Partial<Payment> = {}, code?: string) =>
  market.services
    .get(funds)
    .charge(
      new Payment({ method: paymentMethod(1), amount: 25, source: 'test', rechargeMethod: 'manualInput', ...changes }),
      code,
    )

/** The same, for whoever wants the word alone. */
const charge = async (...payment: Parameters<typeof pay>) => (await pay(...payment)).type
const confirm = async () => (await market.services.get(funds).confirm())?.type
const followUp = async () => (await market.services.get(funds).followUp())?.type

/** Lets time pass until the charge has answered. */
async function after<T>(milliseconds: number, outcome: Promise<T>) {
  await market.clock.advance(milliseconds)
  return outcome
}

/** What the customer is told meanwhile. */
function followBars() {
  const told: string[] = []
  onTestFinished(onSnackBar((bar) => bar && told.push(bar.text)))
  told.length = 0
  return told
}

const balance = () => market.services.get(customerBalance).state?.monetary
const call = 'POST /api/users/*/balance'

test('of two taps one is charged, and the balance is the new one at once', async () => {
  const first = charge()
  expect(await charge()).toBe('cancelled')
  expect(await first).toBe('paid')
  expect([paymentsIn(market), balance()]).toEqual([[25], 49.5])
  expect((await market.services.get(storedUser).getStoredUser())?.hasAddedFundsInPast).toBe(true)
})

test('nobody waits a minute for an answer that is lost, nor without a word', async () => {
  market.control.disturb(call, { answer: 'lost', times: 1 })
  const told = followBars()
  expect(await after(10_000, charge())).toBe('paid')
  expect(told).toEqual(['Still confirming your payment. Please wait.', 'Your payment of $25.00 has arrived.'])
  expect([balance(), paymentsIn(market)]).toEqual([49.5, [25]])
})

test('an answer that comes while the app looks at the balance leaves no doubt', async () => {
  const { control, clock } = market
  control.disturb(call, { delay: 10_500, times: 1 })
  const told = followBars()
  const outcome = pay()
  await clock.advance(5_000)
  control.disturb('GET /api/users/*/balance', { delay: 1_000, times: 1 })
  for (let i = 0; i < 2; i++) await clock.advance(5_100)
  expect(await outcome).toMatchObject({ type: 'paid', payment: { amount: 25 } })
  expect(told).toEqual(['Still confirming your payment. Please wait.'])
})

test.each([
  ['an answer after the app has given up', { delay: 61_000 }, 'paid', [25]],
  ['a failure', { answer: 500 }, 'unknown', []],
  ['a server on the way that has waited too long', { answer: 408 }, 'unknown', []],
  ['a page of somebody on the way', { answer: 'garbage' }, 'unknown', []],
  ['a refusal', { answer: 400 }, 'refused', []],
] as const)('%s is what the balance says it is', async (_, disturbance, outcome, paid) => {
  market.control.disturb(call, { ...disturbance, times: 1 })
  expect(await after(100_000, charge())).toBe(outcome)
  expect(paymentsIn(market)).toEqual(paid)
  expect(market.services.get(funds).inDoubt?.amount).toBe(outcome === 'unknown' ? 25 : undefined)
})

test('money that has arrived unseen is found, and not taken again', async () => {
  const { services, control, clock } = market
  await services.get(customerBalance).refresh()
  control.disturb(call, { answer: 'lost', times: 1 })
  // What was known before the payment tells as well whether it has arrived.
  control.disturb('GET /api/users/*/balance', { answer: 500 })
  const outcome = charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  expect(await after(100_000, outcome)).toBe('unknown')
  // An old balance doesn't look like a new one.
  expect(balance()).toBeUndefined()
  expect(await after(0, confirm())).toBe('unknown')
  expect(await charge()).toBe('unknown')
  control.calm()
  // The answer to a look that took too long tells it all the same.
  const told = followBars()
  control.disturb('GET /api/users/*/balance', { delay: 11_000, times: 1 })
  const next = charge()
  for (let i = 0; i < 2; i++) await clock.advance(10_000)
  expect(await next).toBe('unknown')
  await expect.poll(() => told).toEqual(['Your payment of $25.00 has arrived.'])
  expect(await confirm()).toBe('paid')
  expect([balance(), paymentsIn(market)]).toEqual([49.5, [25]])
  // Now the customer knows, and wants another one.
  expect(await charge()).toBe('paid')
  expect(paymentsIn(market)).toEqual([25, 25])
})

test('a payment whose answer is late is looked for as soon as there is another network', async () => {
  const { control, connectivity, clock, phone } = market
  await connectivity.start()
  control.disturb(call, { answer: 'lost', times: 1 })
  const outcome = charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  control.disturb('GET /api/users/*/balance', { answer: 500 })
  await clock.advance(12_000)
  control.calm()
  phone.connectivity.happen('mobile')
  expect(await outcome).toBe('paid')
})

test('after a refusal the same payment is taken, though an older one that has been seen to arrive was in doubt', async () => {
  const { services, control, clock } = market
  control.disturb(call, { delay: 200_000, times: 1 })
  expect(await after(100_000, charge())).toBe('unknown')
  await clock.advance(100_000)
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  await services.get(customerBalance).refresh()
  control.disturb(call, { answer: 400, times: 1 })
  expect(await charge()).toBe('refused')
  expect(await charge()).toBe('paid')
  expect(paymentsIn(market)).toEqual([25, 25])
})

test('a second try that is refused forgets nothing of the first, which may still arrive', async () => {
  const { control, clock } = market
  control.disturb(call, { delay: 200_000, times: 1 })
  expect(await after(100_000, charge())).toBe('unknown')
  // For a while it may still be on its way.
  expect(await after(10_000, charge())).toBe('unknown')
  await clock.advance(10_000)
  control.disturb(call, { answer: 400, times: 1 })
  expect(await charge()).toBe('refused')
  await clock.advance(100_000)
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  expect(await after(0, confirm())).toBe('paid')
})

/** What it knew of the customer's money has to be found anew. */
const restartApp = () =>
  market.services.load((services) => {
    services.lazySingleton(customerBalance, () => new CustomerBalance(market.api, services.get(storedUser)))
    registerPayments(services)
  })

test.each([
  ['lost', 'paid'],
  ['silence', 'unknown'],
] as const)('an app that ends during a payment with the answer %s finds out at its next start', async (answer, end) => {
  const { services, control, store } = market
  control.disturb(call, { answer, times: 1 })
  void charge()
  await expect.poll(() => store.read('open_charge', json)).toMatchObject({ 1001: { goal: 49.5 } })
  await settled()
  restartApp()
  expect(await after(10_000, followUp())).toBe(end)
  await market.clock.advance(110_000)
  await services.get(funds).endFollowUp()
  restartApp()
  expect(await followUp()).toBeUndefined()
})

test.each([40_000, 100_000])('a payment that takes %i ms is made once, also where the app ended', async (delay) => {
  const { control, clock } = market
  control.disturb(call, { delay, times: 1 })
  void charge()
  await clock.advance(1_000)
  restartApp()
  const told = followBars()
  void followUp()
  expect(await after(10_000, charge())).toBe('unknown')
  await clock.advance(delay)
  expect(told.at(-1)).toBe('Your payment of $25.00 has arrived.')
  expect([paymentsIn(market), balance()]).toEqual([[25], 49.5])
})

test('whoever pays anew while the next start of the app still finds out pays once', async () => {
  const { services, control, clock } = market
  control.disturb(call, { answer: 'lost', times: 1 })
  void charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  restartApp()
  control.disturb('GET /api/users/*/balance', { delay: 1_000 })
  void services.get(funds).followUp()
  await clock.advance(500)
  expect(await after(2_000, charge())).toBe('paid')
  expect(paymentsIn(market)).toEqual([25])
})

test('whoever pays anew just before the next start of the app finds out pays once, though the phone reads slowly', async () => {
  const { services, control, clock, store } = market
  control.disturb(call, { answer: 'lost', times: 1 })
  void charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  restartApp()
  const told = followBars()
  control.disturb('GET /api/users/*/balance', { delay: 1_000, times: 1 })
  void services.get(funds).followUp()
  await expect.poll(() => services.get(funds).inDoubt).toBeDefined()
  const read = store.read.bind(store)
  vi.spyOn(store, 'read').mockImplementationOnce(async (...entry: Parameters<typeof read>) => {
    await expect.poll(() => told).toHaveLength(1)
    return read(...entry)
  })
  const paying = charge()
  await clock.advance(1_000)
  expect(await paying).toBe('paid')
  expect(paymentsIn(market)).toEqual([25])
})

test('what another window has paid unseen isn’t paid again', async () => {
  const another = market.services.get(funds)
  restartApp()
  expect(await followUp()).toBeUndefined()
  market.control.disturb(call, { answer: 'lost', times: 1 })
  void another.charge(
    new Payment({ method: paymentMethod(1), amount: 25, source: 'test', rechargeMethod: 'manualInput' }),
  )
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  expect(await charge()).toBe('paid')
  expect(paymentsIn(market)).toEqual([25])
})

test('a payment in doubt stays one until a start of the app can find out', async () => {
  const { control, store } = market
  control.disturb(call, { answer: 'lost', times: 1 })
  const charging = charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  control.isOffline = true
  expect(await after(100_000, charging)).toBe('unknown')
  for (const end of ['unknown', 'paid']) {
    restartApp()
    expect(await after(10_000, followUp())).toBe(end)
    control.isOffline = false
  }
  expect(await store.read('open_charge', json)).toBeNull()
})

test('who signs in anew and pays again before the app has found out pays once, and nobody else hears of it', async () => {
  market.control.disturb(call, { answer: 'lost', times: 1 })
  void charge()
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  for (const next of [undefined, 'adam@example.com', 'customer@example.com']) {
    await market.beVisitor()
    if (next) await market.signIn(next)
    restartApp()
    if (next !== 'customer@example.com') expect(await followUp()).toBeUndefined()
    if (next === 'adam@example.com') expect(await charge({ method: paymentMethod(3), amount: 10 })).toBe('paid')
  }
  // Home shows the new balance, which nobody compares with the old one.
  await market.services.get(customerBalance).refresh()
  expect(await charge()).toBe('paid')
  expect(paymentsIn(market)).toEqual([25, 10])
})

test('a payment stays one when the look at the balance fails', async () => {
  market.control.disturb(call, { answer: 200, body: {}, times: 1 })
  market.control.disturb('GET /api/users/*/balance', { answer: 500 })
  expect(await charge()).toBe('paid')
})

test('without a connection nothing is charged, and the screen hears why', async () => {
  market.control.isOffline = true
  await expect(charge()).rejects.toMatchObject({ code: -1 })
})

test('an account that needs a check learns of it with the refusal', async () => {
  market.control.choose('Customers', 'customer@example.com', 'next payment asks for', 'code')
  expect(await charge()).toBe('refused')
  expect((await market.services.get(storedUser).getStoredUser())?.isCvnReqd).toBe(true)
  expect(await charge({}, '123')).toBe('paid')
})

const attach = 'POST /api/users/*/associated-offers/*'

test.each([
  ['is lost', [{ answer: 'lost' }]],
  ['comes after a second try was lost', [{ delay: 11_000 }, { answer: 'lost' }]],
] as const)('nobody waits a minute for a payment with an offer whose answer %s', async (_, disturbances) => {
  const offer = offerBannerFromOffer((await market.services.get(offers).fetchRedeemableSpecialOffer())!)
  for (const disturbance of disturbances.toReversed()) market.control.disturb(attach, { ...disturbance, times: 1 })
  expect(await after(11_000, charge({ offer }))).toBe('paid')
  expect([balance(), paymentsIn(market)]).toEqual([54.5, [25]])
})

test.each([
  ['a refused card', call, 400, 1],
  ['lost answers', attach, 'lost', 2],
] as const)('an offer is redeemed with the payment that it asks for, also after %s', async (_, lost, answer, times) => {
  const offer = offerBannerFromOffer((await market.services.get(offers).fetchRedeemableSpecialOffer())!)
  market.control.disturb(lost, { answer, times })
  const outcome = charge({ offer }).catch(() => 'refused')
  for (let i = 0; i < 2; i++) await market.clock.advance(30_000)
  expect(await outcome).toBe('refused')
  restartApp()
  expect(await charge({ offer })).toBe('paid')
  expect(balance()).toBe(54.5)
  expect(await charge({ offer })).toBe('notQualified')
  expect(paymentsIn(market)).toEqual([25])
})

test('money that has arrived unseen with an offer isn’t taken again without it', async () => {
  const offer = offerBannerFromOffer((await market.services.get(offers).fetchRedeemableSpecialOffer())!)
  market.control.disturb(call, { answer: 'lost', times: 1 })
  void charge({ offer })
  await expect.poll(() => paymentsIn(market)).toEqual([25])
  restartApp()
  expect(await charge()).toBe('paid')
  expect(paymentsIn(market)).toEqual([25])
})

test('an offer that comes again is redeemed again', async () => {
  const findOffer = async () => offerBannerFromOffer((await market.services.get(offers).fetchRedeemableSpecialOffer())!)
  market.control.disturb(call, { answer: 400, times: 1 })
  expect(await charge({ offer: await findOffer() })).toBe('refused')
  // A payment that doesn't name it leaves it waiting.
  expect(await charge()).toBe('paid')
  expect(balance()).toBe(49.5)
  await market.clock.advance(1_000)
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'for a payment')
  expect(await charge({ offer: await findOffer() })).toBe('paid')
  expect(balance()).toBe(79.5)
})

test.each([
  ['pays', 'paid', [19.99]],
  ['is closed', 'cancelled', []],
  ['fails', 'refused', []],
])('the wallet %s', async (choice, outcome, paid) => {
  market.control.choose('Phone', 'Wallet', 'sheet', choice)
  expect(await charge({ method: paymentMethod(0, 'applePay'), amount: 19.99 })).toBe(outcome)
  expect(paymentsIn(market)).toEqual(paid)
})
