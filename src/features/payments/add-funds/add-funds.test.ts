import { beforeEach, expect, test } from 'vitest'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import type { AddFundsArgs } from '#data/funds-pages.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import { isExpired } from '../cards/expiration.ts'
import type { PaymentQuestions } from '../charging/cashier.ts'
import { chargeAccount } from '../charging/charge-account.ts'
import { funds } from '../charging/funds.ts'
import { Payment } from '../charging/payment.ts'
import { registerPayments } from '../register.ts'
import { type PayingMarketplace, payingMarketplace, paymentsIn } from '../test-payments.ts'
import { addFundsController, isEnough } from './add-funds-controller.ts'

let market: PayingMarketplace
beforeEach(async () => {
  market = await payingMarketplace('adam@example.com')
})

const ask = { tellFailure: (_) => {}, tryAgain: async () => false } as PaymentQuestions

async function openPage(args: Partial<AddFundsArgs> = {}) {
  const controller = market.services.get(addFundsController, { source: 'test', ...args }, ask)
  await controller.handled({ type: 'load' })
  return controller
}

test('the method in sight pays, whatever is still found out about another one', async () => {
  const [, expired] = await market.services.get(paymentMethods).fetchPaymentMethods()
  market.control.disturb('GET /api/users/*/payment-methods/cards/3', { delay: 1_000, times: 1 })
  const controller = market.services.get(addFundsController, { source: 'test' }, ask)
  controller.add({ type: 'load' })
  await expect.poll(() => controller.state.method?.id).toBe(3)
  await controller.handled({ type: 'methodChosen', method: expired! })
  await market.clock.advance(1_000)
  expect(controller.state).toMatchObject({ method: { id: 4 }, expiration: '0324' })
  await controller.handled({ type: 'amountChanged', amount: '25' })
  await controller.handled({ type: 'submitted' })
  expect(paymentsIn(market)).toEqual([])
  expect(controller.state).toMatchObject({ amount: '25', isPaying: false })
})

test('cards count as expired from the first day of their last month', () => {
  const moments = ['2027-04-30T12:00:00', '2027-05-01T12:00:00'].map(Date.parse)
  expect(moments.map((moment) => isExpired('0527', moment))).toEqual([false, true])
})

test('whoever has never paid may begin small, and then adds ten dollars at least', async () => {
  const controller = await openPage()
  expect(isEnough(controller.state)).toBe(false)
  await controller.handled({ type: 'amountChanged', amount: '5.5' })
  controller.add({ type: 'submitted' })
  await controller.handled({ type: 'submitted' })
  await expect.poll(() => controller.state.ended?.take()?.type).toBe('paid')
  expect(paymentsIn(market)).toEqual([5.5])
  // An answer that says nothing of payments forgets none.
  await market.services.get(storedUser).change(1006, (user) => user.with({ hasAddedFundsInPast: null }))
  expect((await openPage()).state.minimum).toBe(10)
})

test('whoever has paid elsewhere meanwhile hears of the least amount', async () => {
  const controller = await openPage()
  const { method } = controller.state
  const elsewhere = new Payment({ method: method!, amount: 20, source: 'web', rechargeMethod: 'manualInput' })
  await chargeAccount(market.api, 'unknown', 1006, elsewhere, { checkoutComDeviceId: null })
  await controller.handled({ type: 'amountChanged', amount: '5' })
  await controller.handled({ type: 'submitted' })
  expect([paymentsIn(market), controller.state.minimum]).toEqual([[20], 10])
})

test('with an offer, its own amount is the least', async () => {
  market.control.choose('Customers', 'adam@example.com', 'offer to redeem', 'for a payment')
  const offer = offerBannerFromOffer((await market.services.get(offers).fetchRedeemableSpecialOffer())!)
  const controller = await openPage({ offer })
  await controller.handled({ type: 'amountChanged', amount: '19.99' })
  expect(isEnough(controller.state)).toBe(false)
  await controller.handled({ type: 'amountChanged', amount: '20' })
  await controller.handled({ type: 'submitted' })
  expect(controller.state.ended?.take()).toMatchObject({ type: 'paid', payment: { offer: { title: offer.title } } })
  const { body } = await market.api.get('users/1006/balance')
  expect(body).toMatchObject({ monetary: 35 })
})

test('an earlier payment that arrives late redeems no offer, and the page stays for the one that does', async () => {
  const { services, control, clock } = market
  const [method] = await services.get(paymentMethods).fetchPaymentMethods()
  control.disturb('POST /api/users/*/balance', { delay: 30_000, times: 1 })
  const earlier = new Payment({ method: method!, amount: 20, source: 'test', rechargeMethod: 'manualInput' })
  void services.get(funds).charge(earlier)
  await clock.advance(1_000)
  // The app ends.
  services.load((again) => registerPayments(again))
  control.choose('Customers', 'adam@example.com', 'offer to redeem', 'for a payment')
  const offer = offerBannerFromOffer((await services.get(offers).fetchRedeemableSpecialOffer())!)
  const lookAgain = () => clock.advance(30_000).then(() => true)
  const controller = services.get(addFundsController, { source: 'test', offer }, { ...ask, lookAgain })
  await controller.handled({ type: 'load' })
  await controller.handled({ type: 'amountChanged', amount: '20' })
  const submitted = controller.handled({ type: 'submitted' })
  await clock.advance(10_000)
  await submitted
  expect(controller.state).toMatchObject({ isPaying: false })
  expect([controller.state.ended, paymentsIn(market)]).toEqual([undefined, [20]])
})
