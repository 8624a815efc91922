import { beforeEach, expect, test } from 'vitest'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { methodChanges } from '../methods/method-changes.ts'
import { payPalAccounts } from '../pay-pal/pay-pal-accounts.ts'
import { type PayingMarketplace, payingMarketplace } from '../test-payments.ts'
import { avsCardController } from './avs-card-controller.ts'
import { cardController } from './card-controller.ts'

let market: PayingMarketplace
beforeEach(async () => {
  market = await payingMarketplace()
})

async function openForm(cardId?: number) {
  const controller = market.services.get(cardController, cardId)
  await controller.handled({ type: 'load' })
  return controller
}

const card = {
  fullNumber: '5454545454545454',
  cvvCode: '987',
  expiration: '0831',
  nameOnAccount: 'Clara Winter',
  postalCode: '97201',
}
const stored = async () =>
  (await market.services.get(paymentMethods).fetchPaymentMethods()).map(
    ({ last4Digits, isPrimary }) => `${last4Digits}${isPrimary ? ' pays' : ''}`,
  )

test.each([
  ['the answer is lost', 'lost', 1],
  ['the network is gone, and the customer sends it again', 'lost', 2],
] as const)('a card is stored once when %s', async (_, answer, tries) => {
  const controller = await openForm()
  market.control.disturb('POST /api/users/*/payment-methods/cards', { answer, times: 1 })
  for (let i = 0; i < tries; i++) {
    const sending = controller.handled({ type: 'submitted', card })
    await market.clock.advance(1_000)
    if (i < tries - 1) market.control.disturb('GET /api/users/*/payment-methods', { answer: 500 })
    await market.clock.advance(70_000)
    market.control.calm()
    await sending
  }
  expect(controller.state.successfulCardOperation?.take()).toBeNull()
  expect(await stored()).toEqual(['4242', 'null', '5454 pays'])
})

test('nobody waits a minute to change a card, or for PayPal, where the answer is lost', async () => {
  const controller = await openForm(1)
  market.control.disturb('/api/users/*/payment-methods/cards/1', { answer: 'lost', times: 1 })
  market.control.disturb('/api/paypal-express-checkout/token', { answer: 'lost', times: 1 })
  const changing = controller.handled({ type: 'submitted', card })
  const checkout = market.services.get(payPalAccounts).openCheckout()
  await market.clock.advance(10_000)
  await changing
  expect(controller.state.successfulCardOperation?.take()).toBeNull()
  expect(await checkout).toMatchObject({ url: expect.any(String) })
})

test('a card that replaces an expired one of the same number isn’t taken for it', async () => {
  await market.signIn('adam@example.com')
  await market.services.get(methodChanges).makeDefault(4)
  market.control.disturb('POST /api/users/*/payment-methods/cards', { answer: 500, times: 1 })
  const controller = await openForm()
  const sending = controller.handled({ type: 'submitted', card: { ...card, fullNumber: '4012888888881881' } })
  await market.clock.advance(10_000)
  await sending
  expect([controller.state.successfulCardOperation, controller.state.isSaving]).toEqual([undefined, false])
})

test('a refused ZIP code is marked until it is typed anew, and the form stays', async () => {
  const controller = await openForm()
  await controller.handled({ type: 'submitted', card: { ...card, postalCode: '00000' } })
  expect(controller.state).toMatchObject({ isSaving: false, zipCodeError: expect.any(String) })
  await controller.handled({ type: 'zipTyped' })
  expect(controller.state.zipCodeError).toBeNull()
  expect(JSON.stringify(controller.state)).not.toMatch(/5454|987/)
})

test('a card is soon ready though nobody says what became of an offer, which then isn’t taken away unheard', async () => {
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'refused')
  market.control.disturb('GET /api/users/*/prequalified-offers', { delay: 6_000, times: 1 })
  const controller = await openForm()
  const sending = controller.handled({ type: 'submitted', card })
  await expect.poll(stored).toContain('5454 pays')
  await market.clock.advance(5_000)
  await sending
  expect(controller.state.successfulCardOperation?.take()).toBeNull()
  await market.clock.advance(5_000)
  await expect(market.api.get('users/1001/prequalified-offers')).resolves.toBeDefined()
})

test('a new card may cost an offer, which the customer hears', async () => {
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'refused')
  const controller = await openForm()
  await controller.handled({ type: 'submitted', card })
  expect(controller.state.successfulCardOperation?.take()).toMatchObject({ title: expect.any(String) })
  await expect(market.api.get('users/1001/prequalified-offers')).rejects.toMatchObject({ code: 404 })
})

test('a changed card keeps what its form doesn’t show', async () => {
  await openForm().then((controller) => controller.handled({ type: 'submitted', card }))
  const controller = await openForm(1)
  await controller.handled({ type: 'submitted', card: { ...card, postalCode: '97202' } })
  expect(await stored()).toEqual(['4242', 'null', '5454 pays'])

  const address = market.services.get(avsCardController, 1)
  await address.handled({ type: 'load' })
  const { card: now, stateCode } = address.state
  expect(now?.address).toMatchObject({ addressLine2: 'Apartment 4', postalCode: '97202' })
  expect(stateCode).toBe('OR')
})

test('a stored card that doesn’t come can be asked for again, and one that is gone is deleted', async () => {
  market.control.disturb('GET /api/users/*/payment-methods/cards/1', { answer: 500, times: 1 })
  const controller = await openForm(1)
  expect(controller.state.step).toBe('failed')
  await controller.handled({ type: 'load' })
  expect(controller.state.card?.last4Digits).toBe('4242')
  market.control.disturb('DELETE /api/users/*/payment-methods/1', { answer: 'lost', times: 1 })
  for (let i = 0; i < 2; i++) {
    const deleting = controller.handled({ type: 'deleted' })
    await market.clock.advance(60_000)
    await deleting
  }
  expect(controller.state.successfulCardOperation?.take()).toBeNull()
  expect(await stored()).toEqual(['null pays'])
})
