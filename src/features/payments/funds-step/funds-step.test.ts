import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import type { FundsStepArgs } from '#data/funds-pages.ts'
import { Advisor, Listing } from '#data/models/listing.ts'
import { avsCardController } from '../cards/avs-card-controller.ts'
import { cardConfirmController } from '../cards/card-confirm-controller.ts'
import type { PaymentQuestions } from '../charging/cashier.ts'
import { type PayingMarketplace, payingMarketplace, paymentMethod, paymentsIn } from '../test-payments.ts'
import { conversationFundsController } from './conversation-funds.ts'
import { amountError, canConfirm } from './funds-step-state.ts'
import { rechargeController } from './recharge.ts'

let market: PayingMarketplace
let listing: Listing
/** What the customer was asked, in order. */
let asked: string[]
let ask: PaymentQuestions

beforeEach(async () => {
  market = await payingMarketplace()
  const advisor = await market.api.get('v2/listings', null, { query: { pageSize: 1 } })
  const [{ id }] = (advisor.body as { data: [{ id: number }] }).data
  listing = new Listing({ id, pricePerMinute: 5 })
  asked = []
  const { services } = market
  ask = {
    async correctAddress({ id }) {
      asked.push('address')
      const form = services.get(avsCardController, id)
      await form.handled({ type: 'load' })
      const address = { street: '1 Main Street', apartment: '', city: 'Salem', postalCode: '97301' }
      await form.handled({ type: 'submitted', name: 'Clara Winter', expiration: '0831', cvvCode: '123', ...address })
      return form.state.updated?.take()
    },
    async enterSecurityCode({ id }) {
      asked.push('code')
      const form = services.get(cardConfirmController, id)
      await form.handled({ type: 'confirmed', name: 'Clara Winter', cvvCode: '123' })
      return form.state.success?.take()
    },
    tryAgain: async () => asked.push('again') === 1,
    lookAgain: async () => asked.push('look') === 1,
    tellFailure: () => void asked.push('failure'),
  }
})

async function openBefore(args: Partial<FundsStepArgs> = {}) {
  const { services } = market
  const controller = services.get(
    conversationFundsController,
    { isChat: true, source: 'chat_setup', listing, ...args },
    ask,
  )
  await controller.handled({ type: 'load' })
  return controller
}

test('what is charged is what is marked, also while its minutes are still on their way', async () => {
  const controller = await openBefore()
  const [, marked, third] = controller.state.tiles
  expect(controller.state.tile).toBe(marked)
  await controller.handled({ type: 'tileChosen', tile: third! })
  market.control.disturb('POST /api/orders/prepare', { delay: 1_000, times: 1 })
  controller.add({ type: 'amountTyped', amount: '20' })
  controller.add({ type: 'amountTyped', amount: '41' })
  controller.add({ type: 'confirmed' })
  controller.add({ type: 'confirmed' })
  await expect.poll(() => paymentsIn(market)).toEqual([41])
  await market.clock.advance(1_000)
  expect(controller.state).toMatchObject({ typed: '41', tile: null })
  expect(controller.state.ended?.take()).toMatchObject({ type: 'paid', payment: { amount: 41 } })
})

test('a quote that fails keeps the amount, and offers another try', async () => {
  const controller = await openBefore()
  market.control.disturb('POST /api/orders/prepare', { answer: 500, times: 1 })
  controller.add({ type: 'amountTyped', amount: '41' })
  await controller.handled({ type: 'confirmed' })
  expect(controller.state).toMatchObject({ typed: '41', minutes: 'failed', isPaying: false })
  // As much money buys as much time, typed or chosen.
  const { totalPrice, minuteQuantity } = controller.state.tiles[1]!
  controller.add({ type: 'amountTyped', amount: String(totalPrice) })
  await expect.poll(() => controller.state.minutes).toBe(minuteQuantity)
})

test('an amount that buys no time isn’t taken', async () => {
  const controller = await openRecharge()
  const quote = { fees: { charges: [{ name: 'Session Fee', amount: 0.99 }] }, totalAmount: 15.49 }
  const body = { data: { ...quote, talkTime: { current: 0, estimated: 0 } } }
  market.control.disturb('POST /api/orders/prepare', { answer: 200, body, times: 1 })
  controller.add({ type: 'amountTyped', amount: '14.50' })
  await controller.handled({ type: 'confirmed' })
  expect([controller.state.minutes, canConfirm(controller.state), paymentsIn(market)]).toEqual([0, false, []])
})

test('whoever leaves while the minutes are still on their way pays nothing', async () => {
  const controller = await openBefore()
  market.control.disturb('POST /api/orders/prepare', { delay: 1_000, times: 1 })
  controller.add({ type: 'amountTyped', amount: '41' })
  const confirming = controller.handled({ type: 'confirmed' })
  await settled()
  controller.close()
  await market.clock.advance(1_000)
  await confirming
  expect(paymentsIn(market)).toEqual([])
})

test('whoever has paid before adds ten dollars at least', async () => {
  market.control.disturb('GET /api/users/*/price-buckets', { answer: 500, times: 1 })
  const controller = await openBefore()
  expect(controller.state.step).toBe('failed')
  controller.add({ type: 'confirmed' })
  await controller.handled({ type: 'load' })
  await controller.handled({ type: 'confirmed' })
  expect(paymentsIn(market)).toEqual([20])

  const again = await openBefore()
  await again.handled({ type: 'amountTyped', amount: '9.99' })
  expect([amountError(again.state), canConfirm(again.state)]).toEqual([
    'Sorry, the minimum deposit is $10.00. Please enter a new amount.',
    false,
  ])
})

test.each(['code', 'both'])('an account whose next payment asks for %s is asked once, and pays', async (check) => {
  // The app hears of it only from the refusal.
  market.control.choose('Customers', 'customer@example.com', 'next payment asks for', check)
  const controller = await openBefore()
  await controller.handled({ type: 'confirmed' })
  expect(asked).toEqual([check === 'both' ? 'address' : 'code'])
  expect(controller.state.ended?.take()?.type).toBe('paid')
})

test('a refused card can be tried again, and leaves everything as it was', async () => {
  market.control.disturb('POST /api/users/*/balance', { answer: 400, times: 2 })
  const controller = await openBefore()
  const before = controller.state
  await controller.handled({ type: 'confirmed' })
  expect([asked, paymentsIn(market)]).toEqual([['again', 'again'], []])
  expect(controller.state).toEqual(before)
})

test('minutes on offer take the place of the amounts, and come with the payment', async () => {
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'minutes for a payment')
  listing = listing.with({ advisor: new Advisor({ optedIntoOffers: true }) })
  const controller = await openBefore()
  expect(controller.state.tiles).toMatchObject([{ totalPrice: 10, minuteQuantity: 10 }])
  // Whoever comes from the offer itself has no advisor yet, and may add more than it asks for.
  const fromOffer = await openBefore({ listing: undefined, offer: controller.state.offer! })
  await fromOffer.handled({ type: 'amountTyped', amount: '15' })
  expect(fromOffer.state.minutes).toBe(10)
  await controller.handled({ type: 'confirmed' })
  expect(controller.state.ended?.take()).toMatchObject({
    type: 'paid',
    payment: { offer: { title: expect.any(String) } },
  })
  const { body } = await market.api.get('users/1001/balance')
  expect(body).toEqual({ monetary: 34.5, offerPromotionMinutes: 10 })
})

test('whoever doesn’t qualify for the minutes on offer can pay without them the next time', async () => {
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'minutes for a payment')
  market.control.disturb('POST /api/users/*/associated-offers/*', { answer: 400, times: 1 })
  listing = listing.with({ advisor: new Advisor({ optedIntoOffers: true }) })
  const controller = await openBefore()
  await controller.handled({ type: 'confirmed' })
  expect(controller.state.ended?.take()?.type).toBe('notQualified')
  const again = await openBefore()
  expect([again.state.offer, again.state.tiles.length]).toEqual([null, 4])
})

const openRecharge = async (method = paymentMethod(1)) => {
  const args = { listing, method, endsAt: 60_000 }
  const controller = market.services.get(rechargeController, args, ask)
  await controller.handled({ type: 'load' })
  return controller
}

test('the countdown ends the chat, but never a payment that is on its way', async () => {
  const controller = await openRecharge()
  market.control.disturb('POST /api/users/*/balance', { delay: 5_000, times: 1 })
  controller.add({ type: 'confirmed' })
  await settled()
  await controller.handled({ type: 'chatEnded', reason: 'consumerEndedRechargeTimeout' })
  expect(controller.state.ended).toBeUndefined()
  expect(market.links.holds).toBe(1)
  await market.clock.advance(5_000)
  await expect.poll(() => controller.state.ended?.take()).toMatchObject({ type: 'paid' })
  expect(market.links.holds).toBe(0)
  expect(market.events.slice(-1)).toMatchObject([
    ['Recharge Modal Completed', { recharge_method: 'price_bucket', payment_type: 'credit_card', amount: 20 }],
  ])

  const left = await openRecharge()
  await left.handled({ type: 'chatEnded', reason: 'consumerEndedRechargeTimeout' })
  expect(left.state.ended?.take()).toMatchObject({ reason: 'consumerEndedRechargeTimeout' })
  expect(market.events.slice(-2).map(([name]) => name)).toEqual(['Recharge Modal Time Out', 'Recharge Modal Exited'])
})

test('a chat goes on with money that arrives only after the customer has closed the word about the doubt', async () => {
  await market.services.get(customerBalance).refresh()
  const controller = await openRecharge()
  market.control.disturb('POST /api/users/*/balance', { answer: 'lost', times: 1 })
  market.control.disturb('GET /api/users/*/balance', { answer: 500 })
  controller.add({ type: 'confirmed' })
  await expect.poll(() => paymentsIn(market)).toEqual([20])
  await market.clock.advance(100_000)
  await expect.poll(() => controller.state.ended?.take()).toMatchObject({ type: 'unknown' })
  market.control.calm()
  await market.clock.advance(20_000)
  await expect.poll(() => controller.state.ended?.take()).toMatchObject({ type: 'paid', payment: { amount: 20 } })
  expect(paymentsIn(market)).toEqual([20])
})

test('in the minute that a chat waits, nothing is waited for that can be done without', async () => {
  for (const call of ['payment-methods', 'chat/post-pay-eligibility'])
    market.control.disturb(`GET /api/users/*/${call}`, { answer: 'silence' })
  const opening = openRecharge()
  await market.clock.advance(8_000)
  const controller = await opening
  expect(controller.state).toMatchObject({ step: 'ready', payOption: 'prePay', method: { id: 1 } })
  expect(canConfirm(controller.state)).toBe(true)
})

test('whoever pays afterwards is charged nothing now, and not by the wallet', async () => {
  market.control.choose('Customers', 'customer@example.com', 'may pay later', 'yes')
  const controller = await openRecharge()
  expect([controller.state.payOption, canConfirm(controller.state)]).toEqual(['none', false])
  await controller.handled({ type: 'payOptionChosen', option: 'postPay' })
  await controller.handled({ type: 'methodChosen', method: paymentMethod(0, 'applePay') })
  expect(canConfirm(controller.state)).toBe(false)
  await controller.handled({ type: 'methodChosen', method: paymentMethod(1) })
  await controller.handled({ type: 'confirmed' })
  expect(controller.state.ended?.take()).toMatchObject({ type: 'payLater' })
  expect(paymentsIn(market)).toEqual([])

  market.control.disturb('GET /api/users/*/payment-methods', { answer: 500, times: 1 })
  const { state } = await openRecharge(paymentMethod(0, 'applePay'))
  expect([state.isPostPayOffered, canConfirm(state)]).toEqual([false, true])
})
