import { beforeEach, expect, test } from 'vitest'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import { PaymentMethod } from '#data/models/payment-methods.ts'
import { conversationMarketplace } from '../test-conversations.ts'
import { preConversationController } from './pre-conversation-controller.ts'

let market: ReturnType<typeof conversationMarketplace>
beforeEach(() => {
  market = conversationMarketplace()
})

async function setUp(kind: ConversationType, { isForLater = false, state = 'available' } = {}) {
  const listing = await market.findAdvisor(state)
  return market.services.get(preConversationController, { listing, kind, isForLater })
}

test.each([
  ['customer@example.com', 'chat', false, 'initial', true],
  ['customer@example.com', 'call', false, 'initial', true],
  ['customer@example.com', 'call', true, 'initial', true],
  ['olivia@example.com', 'chat', false, 'paymentInformation', false],
  ['olivia@example.com', 'call', false, 'addPhoneNumber', false],
  ['olivia@example.com', 'call', true, 'addPhoneNumber', false],
] as const)('%s wants a %s (later: %s): %s, ready %s', async (email, kind, isForLater, step, isReady) => {
  await market.signIn(email)
  const controller = await setUp(kind, { isForLater })
  await controller.handled({ type: 'load' })
  expect([controller.state.step, !!controller.state.ready]).toEqual([step, isReady])
})

test('the wallet that the customer has just chosen needs no other way to pay', async () => {
  await market.signIn('olivia@example.com')
  const controller = await setUp('chat')
  const wallet = new PaymentMethod({ id: 0, chargeAccountType: 'applePay', isPrimary: false, isTemporal: true })
  await controller.handled({ type: 'checkPayment', wallet })
  expect(controller.state.ready?.take()?.wallet).toBe(wallet)
})

test.each(['phones', 'payment-methods'])(
  '%s that can’t be read are asked for again, not asked of the customer',
  async (call) => {
    await market.signIn()
    const controller = await setUp('call')
    market.control.disturb(`GET /api/users/*/${call}`, { answer: 500, times: 1 })
    await controller.handled({ type: 'load' })
    expect(controller.state.step).toBe('failed')
    await controller.handled({ type: 'load' })
    expect(controller.state.ready).toBeDefined()
  },
)

test('a price that is missing is looked up, and missed by nobody where it can’t be', async () => {
  await market.signIn()
  const listing = (await market.findAdvisor('available')).with({ pricePerMinute: null })
  const plan = { listing, kind: 'chat', isForLater: false } as const
  const priceAfter = async () => {
    const controller = market.services.get(preConversationController, plan)
    await controller.handled({ type: 'load' })
    return controller.state.ready?.take()?.listing.pricePerMinute
  }
  expect(await priceAfter()).toBeGreaterThan(0)
  market.control.disturb('GET /api/v2/listings/*', { answer: 500 })
  expect(await priceAfter()).toBeNull()
})

test('an advisor who was taken meanwhile is reported', async () => {
  await market.signIn()
  const controller = await setUp('call', { state: 'busy' })
  await controller.handled({ type: 'load' })
  await expect
    .poll(() => market.events.find(([name]) => name === 'Call Collided Early')?.[1])
    .toMatchObject({ is_busy: true, availability: 'on_a_call' })
})
