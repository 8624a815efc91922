import { beforeEach, expect, test } from 'vitest'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { conversationMarketplace } from '../test-conversations.ts'
import { arrangedConversationsController } from './arranged-conversations-controller.ts'
import { conversationRequestRepository } from './conversation-request-repository.ts'
import { extendWaitTimeController } from './extend-wait-time-controller.ts'

const hour = 3600_000
let market: ReturnType<typeof conversationMarketplace>

beforeEach(async () => {
  market = conversationMarketplace()
  await market.signIn()
  const { id } = await market.findAdvisor('busy')
  await market.services.get(conversationRequestRepository).requestAdvisorConversation(id, 'call')
})

async function openList() {
  const controller = market.services.get(arrangedConversationsController)
  controller.begin()
  await expect.poll(() => controller.state.isLoading).toBe(false)
  return controller
}

test('the list tells when it is the customer’s turn', async () => {
  const controller = await openList()
  const [waiting] = controller.state.conversations!
  expect(waiting).toMatchObject({ isCall: true, isReady: false, expiresIn: 24 * hour, rate: expect.any(Number) })
  const place = `customer@example.com: ${waiting!.advisorName}`
  market.control.choose('Places in line', place, 'state', 'ready')
  await controller.handled({ type: 'load' })
  expect(controller.state.conversations).toMatchObject([{ id: waiting!.id, isReady: true, expiresIn: 120_000 }])
})

test('a customer is out of line only once the marketplace has said so', async () => {
  const controller = await openList()
  const { id } = controller.state.conversations![0]!
  const refusal = { answer: 200, body: { data: null, errors: [{ message: 'Not now.' }] }, times: 1 }
  market.control.disturb('POST /api/graphql', refusal)
  await controller.handled({ type: 'leave', id })
  // Also where the page has been left meanwhile.
  expect(DialogStack.of(wholeApp).top).toBeDefined()
  await market.clock.advance(0)
  expect(controller.state.conversations).toHaveLength(1)

  // A list that was on its way doesn't bring it back.
  market.control.disturb('POST /api/graphql', { delay: 1_000, times: 1 })
  const late = controller.handled({ type: 'load' })
  await market.clock.advance(0)
  await controller.handled({ type: 'leave', id })
  await market.clock.advance(1_000)
  await late
  expect(controller.state.conversations).toEqual([])
})

test.each(['lost', 'silence'] as const)('a customer leaves within seconds after "%s" too', async (answer) => {
  const controller = await openList()
  market.control.disturb('POST /api/graphql', { answer, times: 1 })
  controller.add({ type: 'leave', id: controller.state.conversations![0]!.id })
  await market.clock.advance(20_000)
  expect(controller.state).toMatchObject({ conversations: [], isActing: false })
  expect(controller.state.failure).toBeUndefined()
})

test('a place that comes late is there, though the list was opened before', async () => {
  const { id } = await market.findAdvisor('busy')
  await market.signIn('olivia@example.com')
  const requests = market.services.get(conversationRequestRepository)
  // The first call looks for a place, the second asks for one.
  market.control.disturb('POST /api/graphql', { times: 1 })
  market.control.disturb('POST /api/graphql', { delay: 2_000, times: 1 })
  const arranging = requests.requestAdvisorConversation(id, 'chat')
  await market.clock.advance(1_000)
  const controller = await openList()
  expect(controller.state.conversations).toEqual([])
  await market.clock.advance(1_000)
  await arranging
  await expect.poll(() => controller.state.conversations).toHaveLength(1)
})

test('a look without an answer ends in time for the next to show whose turn it is', async () => {
  const controller = await openList()
  market.control.disturb('POST /api/graphql', { answer: 'silence', times: 2 })
  controller.add({ type: 'load' })
  await market.clock.advance(30_000)
  expect(controller.state).toMatchObject({ conversations: [{}], isLoading: false, hasFailed: true })
})

test('a list that can’t be loaded isn’t an empty one', async () => {
  market.control.isOffline = true
  const controller = await openList()
  expect(controller.state).toMatchObject({ conversations: null, hasFailed: true })
})

test('a request can wait longer, and says so within seconds where the answer gets lost', async () => {
  const controller = await openList()
  const requestId = controller.state.conversations![0]!.id
  const extending = market.services.get(extendWaitTimeController)
  market.control.disturb('POST /api/graphql', { answer: 400, times: 1 })
  await extending.handled({ type: 'extend', requestId, hours: 72 })
  expect(DialogStack.of(wholeApp).top).toBeDefined()
  market.control.disturb('POST /api/graphql', { answer: 'lost', times: 1 })
  extending.add({ type: 'extend', requestId, hours: 72 })
  await market.clock.advance(10_000)
  expect(extending.state.succeeded).toBeDefined()
  await controller.handled({ type: 'load' })
  expect(controller.state.conversations![0]!.expiresIn).toBe(72 * hour)
  await market.clock.advance(71.99 * hour)
  await controller.handled({ type: 'load' })
  expect(controller.state.conversations).toEqual([])
})
