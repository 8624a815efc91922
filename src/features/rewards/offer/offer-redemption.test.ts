import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { offers } from '#data/customer/offers.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { registerRewards } from '../register.ts'
import { offerRedemptionController } from './offer-redemption-controller.ts'

let market: TestMarketplace

beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerRewards)
})

async function openOffer(choice: string, email = 'customer@example.com') {
  await market.signIn(email)
  market.control.choose('Customers', email, 'offer to redeem', choice)
  return reopen()
}

async function reopen() {
  const offer = await market.services.get(offers).fetchRedeemableSpecialOffer()
  return market.services.get(offerRedemptionController, offer!, { type: 'shown', returnsBack: false })
}
const attach = 'POST /api/users/*/associated-offers/*'

test('an offer that costs nothing pays out at once, and no banner asks for it again', async () => {
  const controller = await openOffer('at once')
  await Promise.all([1, 2].map(() => controller.handled({ type: 'redeemOfferRequested' })))
  expect(controller.state).toMatchObject({
    isLoading: false,
    subState: { type: 'redeemed', balance: { monetary: 29.5, offerPromotionMinutes: 0 } },
  })
  market.control.isOffline = true
  expect(await market.services.get(offers).fetchRedeemableSpecialOffer()).toBeNull()
})

test.each([
  { what: 'the balance isn’t known', call: 'GET /api/users/*/balance', answer: 500, end: 'redeemed' },
  { what: 'somebody on the way answers', call: attach, answer: 'garbage', end: 'unconfirmed' },
  { what: 'the answer gets lost', call: attach, answer: 'lost', end: 'redeemed' },
  { what: 'the marketplace fails', call: attach, answer: 500, end: 'unconfirmed' },
  { what: 'the customer doesn’t qualify', call: attach, answer: 400, end: 'notQualified' },
] as const)('where $what, the customer reads "$end"', async ({ call, answer, end }) => {
  const controller = await openOffer('at once')
  market.control.disturb(call, { answer, times: 1 })
  const redeeming = controller.handled({ type: 'redeemOfferRequested' })
  await market.clock.advance(70_000)
  await redeeming
  expect(controller.state).toMatchObject({ isLoading: false, subState: { type: end } })
  expect(DialogStack.of(wholeApp).top).toBeUndefined()
})

test('whoever has left the page hears that they haven’t got the offer', async () => {
  const controller = await openOffer('at once')
  market.control.disturb(attach, { answer: 400, times: 1 })
  const redeeming = controller.handled({ type: 'redeemOfferRequested' })
  controller.close()
  await redeeming
  expect(DialogStack.of(wholeApp).top).toBeDefined()
})

test('an offer that is being granted is known to a page that is opened anew', async () => {
  market.control.disturb(attach, { delay: 5_000 })
  const left = await openOffer('at once')
  const redeeming = left.handled({ type: 'redeemOfferRequested' })
  await market.clock.advance(1_000)
  left.close()
  const controller = await reopen()
  const opening = controller.handled({ type: 'opened' })
  await market.clock.advance(5_000)
  await Promise.all([redeeming, opening])
  expect(controller.state.subState).toMatchObject({ type: 'redeemed', balance: { monetary: 29.5 } })
})

test('an offer that was granted while the app ended isn’t told to be refused', async () => {
  await openOffer('at once')
  const offer = await market.services.get(offers).fetchRedeemableSpecialOffer()
  const open = () => market.services.get(offerRedemptionController, offer!, { type: 'shown', returnsBack: false })
  market.control.disturb(attach, { answer: 'lost', times: 1 })
  void open().handled({ type: 'redeemOfferRequested' })
  await market.clock.advance(1_000)
  // What the last run was doing is forgotten.
  market.services.load((services) => registerRewards(services))
  const controller = open()
  await controller.handled({ type: 'redeemOfferRequested' })
  expect(controller.state.subState).toMatchObject({ type: 'redeemed', balance: { monetary: 29.5 } })
})

test('an offer that comes again under its number has to be granted again', async () => {
  await (await openOffer('at once')).handled({ type: 'redeemOfferRequested' })
  const controller = await openOffer('at once')
  market.control.disturb(attach, { answer: 500 })
  const redeeming = controller.handled({ type: 'redeemOfferRequested' })
  await market.clock.advance(10_000)
  await redeeming
  expect(controller.state.subState.type).toBe('unconfirmed')
  await market.clock.advance(30_000)
  await controller.handled({ type: 'checkAgain' })
  expect(controller.state.subState.type).toBe('failed')
})

test('an offer whose payment nobody can confirm isn’t asked for again, until it is known', async () => {
  await (await openOffer('at once')).handled({ type: 'paymentUnconfirmed' })
  const again = await openOffer('at once')
  await again.handled({ type: 'opened' })
  await again.handled({ type: 'redeemOfferRequested' })
  expect(again.state.subState).toEqual({ type: 'unconfirmed' })

  const { id } = (await market.services.get(offers).fetchRedeemableSpecialOffer())!
  await market.services.get(offers).attachOffer(id)
  await again.handled({ type: 'checkAgain' })
  expect(again.state.subState).toMatchObject({ type: 'redeemed', balance: { monetary: 29.5 } })
})

test('an offer whose payment has come to nothing can soon be paid for anew', async () => {
  const controller = await openOffer('for a payment')
  await controller.handled({ type: 'paymentUnconfirmed' })
  expect(controller.state.subState.type).toBe('unconfirmed')
  await market.clock.advance(30_000)
  await controller.handled({ type: 'checkAgain' })
  expect(controller.state.subState.type).toBe('failed')
  const again = await reopen()
  await again.handled({ type: 'opened' })
  await again.handled({ type: 'redeemOfferRequested' })
  expect(again.state.navigateToAddFundsOffer?.take()).toBe('money')
})

test('a customer who has nothing to pay with adds that first', async () => {
  const controller = await openOffer('for a payment', 'greta@example.com')
  await controller.handled({ type: 'redeemOfferRequested' })
  expect(controller.state).toMatchObject({
    navigateToAddFundsOffer: null,
    navigateToAddPaymentMethod: expect.anything(),
  })
})
