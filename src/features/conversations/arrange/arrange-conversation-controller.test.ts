import { beforeEach, expect, test } from 'vitest'
import type { PhoneInputValue } from '#data/customer/phone-entry.ts'
import { phones } from '#data/customer/phones.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import { DialogStack, wholeApp } from '#ui/dialogs/dialog-stack.ts'
import { conversationRequestRepository } from '../requests/conversation-request-repository.ts'
import { conversationMarketplace } from '../test-conversations.ts'
import { type ArrangeConversationController, arrangeConversationController } from './arrange-conversation-controller.ts'

let market: ReturnType<typeof conversationMarketplace>
let controller: ArrangeConversationController
beforeEach(() => {
  market = conversationMarketplace()
})

async function open(email?: string, type: ConversationType = 'chat') {
  await market.signIn(email)
  const listing = await market.findAdvisor('busy')
  controller = market.services.get(arrangeConversationController, { listing, type })
  controller.begin()
  await expect.poll(() => controller.state.isLoading).toBe(false)
}

const clara = { number: '2025550101', countryCode: 'US', dialCode: '1', isValid: true }
const type = (value: PhoneInputValue) => controller.handled({ type: 'phoneChanged', value })
/** Above all pages: the customer may have left this one. */
const told = () => {
  const dialog = DialogStack.of(wholeApp).top
  return dialog?.kind === 'message' ? dialog.message.message : undefined
}
/** What the marketplace knows of the customer's phones. */
const savedPhones = async () =>
  (await market.services.get(phones).fetchUserPhones()).map(
    ({ number, isPrimary, isSmsNotificationEnabled }) =>
      `${number}${isPrimary ? ' primary' : ''}${isSmsNotificationEnabled ? ' sms' : ''}`,
  )

test('who gets no text messages yet is asked for them first, then gets in line once', async () => {
  await open()
  expect(controller.state.content).toBe('arranging')
  await type(clara)
  await controller.handled({ type: 'arrangeTapped' })
  expect(controller.state.next?.take()).toBe('smsNotification')
  expect(controller.state.content).toBe('arranging')

  market.control.disturb('POST /api/graphql', { answer: 500, times: 1 })
  await controller.handled({ type: 'smsAnswered', isEnabled: true })
  expect(told()).toContain('couldn’t be arranged')
  await controller.handled({ type: 'smsAnswered', isEnabled: true })
  expect(controller.state.content).toBe('arranged')
  expect(controller.state.queuePosition).toBeGreaterThan(0)

  await controller.handled({ type: 'smsAnswered', isEnabled: true })
  expect(controller.state.refusal?.take()).toBe('You are already in line for this advisor.')
  expect(market.reports().filter((name) => name === 'Arrange Chat Requested')).toHaveLength(3)

  const answered = controller.handled({ type: 'smsAnswered', isEnabled: true })
  controller.close()
  await answered
  expect(told()).toBe('You are already in line for this advisor.')
})

/** The first call looks for a place, the second asks for one. */
async function getInLine(disturbance: Parameters<typeof market.control.disturb>[1]) {
  market.control.disturb('POST /api/graphql', { ...disturbance, times: 1 })
  market.control.disturb('POST /api/graphql', { times: 1 })
  const answered = controller.handled({ type: 'smsAnswered', isEnabled: true })
  await market.clock.advance(65_000)
  await answered
}

test('who has a place is told so, though the answer got lost', async () => {
  await open()
  await getInLine({ answer: 'lost' })
  expect(controller.state).toMatchObject({ content: 'arranged', queuePosition: expect.any(Number) })
})

test('a place for a call isn’t taken for the one for a chat whose answer got lost', async () => {
  await open()
  const { id } = await market.findAdvisor('busy')
  await market.services.get(conversationRequestRepository).requestAdvisorConversation(id, 'call')
  await getInLine({ answer: 502 })
  expect(controller.state.content).toBe('arranging')
  expect(told()).toContain('this may have worked')
})

test('a customer without a phone types one, and hears what the marketplace has against it', async () => {
  await open('olivia@example.com', 'call')
  expect(controller.state.content).toBe('noPhoneNumber')
  await type({ ...clara, number: '1' })
  await controller.handled({ type: 'phoneContinued' })
  expect(controller.state.phone.refusal).toBe('This phone number is not in service.')
  await type({ ...clara, number: '2025550177' })
  expect(controller.state.phone.refusal).toBeUndefined()
  await controller.handled({ type: 'phoneContinued' })
  expect(controller.state.content).toBe('arranging')
  expect(await savedPhones()).toEqual(['2025550177 primary'])
})

test('what is changed after arranging is saved, and nothing else', async () => {
  await open()
  await controller.handled({ type: 'smsAnswered', isEnabled: false })
  await type(clara)
  await controller.handled({ type: 'confirmed' })
  expect(await savedPhones()).toEqual(['2025550101 primary'])
  await controller.handled({ type: 'smsToggled', isEnabled: true })
  await controller.handled({ type: 'confirmed' })
  expect(await savedPhones()).toEqual(['2025550101 primary sms'])
  await type({ ...clara, number: '2025550188' })
  await controller.handled({ type: 'confirmed' })
  expect(await savedPhones()).toEqual(['2025550101 sms', '2025550188 primary sms'])
  await type({ number: '2079460018', countryCode: 'GB', dialCode: '44', isValid: true })
  await controller.handled({ type: 'confirmed' })
  expect((await savedPhones()).at(-1)).toBe('2079460018 primary')
  expect(controller.state.next?.take()).toBe('arrangedConversations')
})

test.each(['POST /api/orders/prepare', 'GET /api/users/*/balance', 'GET /api/users/*/phones', 'POST /api/graphql'])(
  'without an answer to %s there is a way to try again',
  async (call) => {
    market.control.disturb(call, { answer: 500, times: 1 })
    await open()
    expect(controller.state).toMatchObject({ content: 'initial', hasFailed: true })
    await controller.handled({ type: 'load' })
    expect(controller.state).toMatchObject({ content: 'arranging', hasFailed: false, isLoading: false })
  },
)

test('a failure after the customer has been away loses neither their number nor their money', async () => {
  await open()
  await type(clara)
  market.control.disturb('POST /api/orders/prepare', { answer: 500, times: 1 })
  await controller.handled({ type: 'load' })
  expect(controller.state).toMatchObject({ content: 'arranging', hasFailed: true, phone: { typed: clara } })
  await controller.handled({ type: 'refreshQuote' })
  expect(controller.state.hasFailed).toBe(false)

  // The page that asks for text messages may have saved another number.
  market.control.disturb('GET /api/users/*/phones', { answer: 500, times: 1 })
  await controller.handled({ type: 'smsAnswered', isEnabled: true })
  expect(controller.state).toMatchObject({ content: 'initial', hasFailed: true, isLoading: false })
  await controller.handled({ type: 'load' })
  expect(controller.state).toMatchObject({ content: 'arranging', phone: { onFile: { number: clara.number } } })
})
