import { beforeEach, expect, test } from 'vitest'
import type { PaymentMethodArgs } from '#data/funds-pages.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { type CardController, cardController } from '../cards/card-controller.ts'
import { payPalAccounts } from '../pay-pal/pay-pal-accounts.ts'
import { type PayingMarketplace, payingMarketplace } from '../test-payments.ts'
import { hasPayPal, paymentMethodsController } from './payment-methods-controller.ts'

let market: PayingMarketplace
beforeEach(async () => {
  market = await payingMarketplace()
})

async function openList(args: Partial<PaymentMethodArgs> = {}) {
  const controller = market.services.get(paymentMethodsController, { mode: 'select', source: 'test', ...args })
  await controller.handled({ type: 'load' })
  return controller
}

test('of two quick choices the first one counts, and a refused one goes back', async () => {
  const controller = await openList()
  const [card, payPal] = controller.state.methods!
  controller.add({ type: 'methodChosen', method: payPal! })
  await controller.handled({ type: 'methodChosen', method: card! })
  await expect.poll(() => controller.state.chosen?.take()).toMatchObject({ id: payPal!.id, isPrimary: true })

  market.control.disturb('PUT /api/users/*/payment-methods/*', { answer: 500 })
  await controller.handled({ type: 'methodChosen', method: card! })
  expect(controller.state).toMatchObject({ selectedId: payPal!.id, isBusy: false, failure: expect.anything() })
})

test('whoever goes back while a card is being changed or deleted sees what becomes of it', async () => {
  await market.signIn('adam@example.com')
  const list = await openList({ mode: 'update' })
  const isExpired = () => list.state.methods?.find(({ id }) => id === 4)?.expiredCard
  expect(isExpired()).toBe(true)
  const leaveWith = async (event: Parameters<CardController['add']>[0]) => {
    const form = market.services.get(cardController, 4)
    await form.handled({ type: 'load' })
    const saving = form.handled(event)
    form.close()
    return saving
  }
  const card = { fullNumber: '', cvvCode: '987', expiration: '0831', nameOnAccount: 'Adam Reed', postalCode: '97201' }
  await leaveWith({ type: 'submitted', card })
  await expect.poll(isExpired).toBe(false)

  market.control.disturb('DELETE /api/users/*/payment-methods/4', { answer: 500, times: 1 })
  await leaveWith({ type: 'deleted' })
  expect(DialogStack.of(wholeApp).top).toBeDefined()
  await leaveWith({ type: 'deleted' })
  await expect.poll(isExpired).toBeUndefined()
})

test('a list that couldn’t be loaded is no empty one', async () => {
  market.control.disturb('GET /api/users/*/payment-methods', { answer: 500, times: 1 })
  const controller = await openList()
  expect(controller.state).toMatchObject({ methods: null, hasFailed: true })
  await controller.handled({ type: 'load' })
  expect(controller.state).toMatchObject({ methods: [{ id: 1 }, { id: 2 }], hasFailed: false, selectedId: 1 })
})

test.each([
  ['a chat', {}, true],
  ['a call', { includeWallet: false }, false],
  ['keeping them in order', { mode: 'update' }, false],
] as const)('for %s the wallet is offered: %o', async (_, args, isOffered) => {
  await market.signIn('adam@example.com')
  const controller = await openList(args)
  expect(controller.state.isWalletOffered).toBe(isOffered)
})

test('a PayPal account is stored once PayPal has confirmed it', async () => {
  await market.signIn('adam@example.com')
  const accounts = market.services.get(payPalAccounts)
  const { url, returnUrl } = await accounts.openCheckout()
  const token = new URL(url, 'http://localhost').searchParams.get('token')!
  await expect(accounts.save(token)).rejects.toThrow('PayPal hasn’t confirmed this account.')

  const body = new URLSearchParams({ answer: 'agree' })
  const page = new URL(url, 'http://localhost').href
  const reply = await market.fetch(page, { method: 'POST', body, redirect: 'manual' })
  expect(reply.headers.get('location')).toContain(returnUrl)
  market.control.disturb('POST /api/users/*/payment-methods', { answer: 'lost', times: 1 })
  const saving = accounts.save(token)
  await market.clock.advance(70_000)
  await saving
  expect(hasPayPal((await openList()).state)).toBe(true)
  expect(market.events).toContainEqual(['c_payment_method_added'])
})
