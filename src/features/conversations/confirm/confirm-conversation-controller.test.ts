import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import type { ConfirmConversationArgs } from '#data/conversation-args.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { offers } from '#data/customer/offers.ts'
import { phones } from '#data/customer/phones.ts'
import { Balance, FeesEnvelop } from '#data/models/funds.ts'
import type { Listing } from '#data/models/listing.ts'
import { PaymentMethod } from '#data/models/payment-methods.ts'
import { listings } from '#features/advisors/index.ts'
import { arrangeConversationController } from '../arrange/arrange-conversation-controller.ts'
import { conversationRequestRepository } from '../requests/conversation-request-repository.ts'
import { conversationMarketplace } from '../test-conversations.ts'
import { type ConfirmConversationController, confirmConversationController } from './confirm-conversation-controller.ts'

let market: ReturnType<typeof conversationMarketplace>
let listing: Listing
let controller: ConfirmConversationController

beforeEach(async () => {
  market = conversationMarketplace()
  await market.signIn()
  listing = await market.findAdvisor('available')
})

const now = (isChat: boolean): ConfirmConversationArgs => ({
  listing,
  isChat,
  source: 'advisor_list',
  webtrackId: '225',
})

/** The page as it is once nothing is being asked for any more. */
async function open(args: ConfirmConversationArgs) {
  controller = market.services.get(confirmConversationController, args)
  controller.begin()
  const isAtRest = ({ outcome, feesEnvelop, refreshing }: typeof controller.state) =>
    outcome ?? (feesEnvelop || refreshing === 'failed')
  await expect.poll(() => isAtRest(controller.state)).toBeTruthy()
}
const outcome = () => controller.state.outcome?.take()

test('a chat begins with all that was agreed on', async () => {
  await open(now(true))
  expect(controller.state.feesEnvelop?.talkTime.current).toBeGreaterThan(0)
  await controller.handled({ type: 'confirmTapped' })
  await controller.handled({ type: 'confirm' })
  expect(outcome()).toMatchObject({
    type: 'chatConfirmed',
    payload: {
      listing: { id: listing.id },
      isPostPay: false,
      paymentMethod: { last4Digits: '4242' },
      webtrackId: '225',
    },
  })
  expect(market.reports()).toEqual([
    'Chat Setup - Confirmation Viewed',
    'c_chat_initiated',
    'Chat Confirmation - Chat Now Button Clicked',
  ])

  await controller.handled({ type: 'listingChanged', listing: await market.findAdvisor('offline') })
  await controller.handled({ type: 'confirm' })
  expect(outcome()?.type).toBe('advisorOffline')
})

test('also a chat from a place without a number tells the marketplace one', async () => {
  await open({ ...now(true), webtrackId: '' })
  await controller.handled({ type: 'confirm' })
  expect(outcome()).toMatchObject({ payload: { webtrackId: '224' } })
})

test.each([
  ['begins', () => market.services.get(confirmConversationController, now(true))],
  ['is arranged', () => market.services.get(arrangeConversationController, { listing, type: 'chat' })],
])('money that arrives late buys minutes also where the chat %s', async (_, openPage) => {
  const balance = market.services.get(customerBalance)
  const give = (money: string) => market.control.choose('Customers', 'customer@example.com', 'balance', money)
  give('$0.00')
  const page = openPage()
  page.begin()
  const minutes = () => page.state.feesEnvelop?.talkTime.current
  await expect.poll(minutes).toBe(0)
  await settled()

  // The page has got its minutes, and not yet the balance, when the money comes.
  market.control.disturb('GET /api/users/*/balance', { delay: 5_000, times: 1 })
  balance.set(new Balance({ monetary: 1 }))
  await settled()
  // Whoever types a number meanwhile keeps the keyboard.
  expect(page.state).not.toMatchObject({ isLoading: true })
  give('$100.00')
  await market.clock.advance(5_000)
  await expect.poll(minutes).toBeGreaterThan(0)
})

test('a chosen method pays, however often the costs are asked for, and later only until that is taken back', async () => {
  await open(now(true))
  const method = new PaymentMethod({ id: 9, chargeAccountType: 'paypal', isPrimary: false })
  await controller.handled({ type: 'paymentMethodChosen', method })
  await controller.handled({ type: 'refresh' })
  expect(controller.state.paymentMethod).toBe(method)
  await controller.handled({ type: 'fundsStepEnded', outcome: { type: 'payLater', method } })
  expect(controller.state).toMatchObject({ isPostPay: true, paymentMethod: method })
  await controller.handled({ type: 'fundsStepEnded' })
  expect(controller.state).toMatchObject({ isPostPay: false, paymentMethod: method })
})

test('whose turn it is takes the chat that was arranged, with the advisor’s free minutes, and takes it once', async () => {
  const [gift] = await market.services.get(offers).fetchActiveAdvisorOffers()
  listing = await market.services.get(listings).fetchListing(gift!.advisor!.id!)
  market.control.choose('Advisors', listing.advisor!.name!, 'state', 'busy')
  const requests = market.services.get(conversationRequestRepository)
  await requests.requestAdvisorConversation(listing.id, 'chat')
  const id = String((await requests.fetchArrangedConversations())[0]!.id)
  await open({ arrangedId: id })
  expect(outcome()).toMatchObject({ type: 'notTheirTurn', message: 'Your chat request has not yet been accepted' })

  const place = `customer@example.com: ${listing.advisor!.name}`
  market.control.choose('Places in line', place, 'state', 'ready')
  await open({ arrangedId: `A-${id}` })
  await controller.handled({ type: 'confirm' })
  const offer = { shortDescription: `First ${gift!.freeMinutes} mins free` }
  expect(outcome()).toMatchObject({
    type: 'chatConfirmed',
    payload: { arrangedChat: { id: Number(id) }, listing: { offer } },
  })

  await market.clock.advance(2 * 60_000)
  await open({ arrangedId: id })
  expect(outcome()).toMatchObject({
    type: 'notTheirTurn',
    message: 'Your arranged chat was previously accepted or has expired',
  })
})

test.each(['../users/1', '4999'])('a link to %s leads to nobody’s chat', async (arrangedId) => {
  await open({ arrangedId })
  expect(outcome()).toEqual({ type: 'noSuchConversation' })
})

test('an advisor whom somebody else has is told apart from a bad network', async () => {
  market.control.disturb('POST /api/advisors/*/lock', { answer: 409, times: 1 })
  await open(now(false))
  expect(outcome()).toMatchObject({ type: 'advisorTaken' })

  market.control.isOffline = true
  await open(now(false))
  expect(outcome()?.type).toBe('failed')
  market.control.isOffline = false
  await controller.handled({ type: 'load' })
  await expect.poll(() => controller.state.feesEnvelop).toBeInstanceOf(FeesEnvelop)
})

test('an advisor who is kept free isn’t waited for long, though the answer got lost', async () => {
  market.control.disturb('POST /api/advisors/*/lock', { answer: 'lost', times: 1 })
  const opened = open(now(true))
  await market.clock.advance(10_000)
  await opened
  expect(controller.state.listing?.id).toBe(listing.id)
})

test('a call that can’t begin without the customer’s phone asks for it again', async () => {
  market.control.disturb('GET /api/users/*/phones', { answer: 500, times: 1 })
  await open(now(false))
  expect(controller.state.refreshing).toBe('failed')
  await controller.handled({ type: 'refresh' })
  expect(controller.state).toMatchObject({ refreshing: null, phone: { onFile: { number: '2025550101' } } })
})

test('a call rings on the typed number, which is the customer’s from then on', async () => {
  await open(now(false))
  const value = { number: '2025550155', countryCode: 'US', dialCode: '1', isValid: true }
  await controller.handled({ type: 'phoneChanged', value })
  await controller.handled({ type: 'refresh' })
  await controller.handled({ type: 'confirm' })
  expect(outcome()?.type).toBe('callPlaced')
  const rings = market.control.reports.filter(({ service }) => service === 'phone calls')
  expect(rings.map(({ name }) => name)).toEqual(['Rings +12025550155'])
  expect(await market.services.get(phones).fetchPrimaryPhone()).toMatchObject({ number: '2025550155' })
})

test('who leaves while their number is being saved isn’t called any more', async () => {
  await open(now(false))
  const value = { number: '2025550155', countryCode: 'US', dialCode: '1', isValid: true }
  await controller.handled({ type: 'phoneChanged', value })
  market.control.disturb('POST /api/users/*/phones', { delay: 3000, times: 1 })
  const confirmed = controller.handled({ type: 'confirm' })
  await market.clock.advance(1000)
  controller.close()
  await market.clock.advance(2000)
  await confirmed
  expect(await market.services.get(phones).fetchPrimaryPhone()).toMatchObject({ number: '2025550155' })
  expect(market.control.reports.filter(({ service }) => service === 'phone calls')).toEqual([])
})

test('who asks for a call again while it rings hears so', async () => {
  await open(now(false))
  const value = { number: '2025550101', countryCode: 'US', dialCode: '1', isValid: true }
  await controller.handled({ type: 'phoneChanged', value })
  market.control.disturb('POST /api/Call', { answer: 'lost', times: 1 })
  void controller.handled({ type: 'confirm' })
  await market.clock.advance(10_000)
  expect(outcome()?.type).toBe('callInDoubt')
  await controller.handled({ type: 'confirm' })
  expect(outcome()).toMatchObject({ type: 'failed', error: { message: 'Your phone rings already.' } })
})

test.each([
  [{ answer: 409, body: { message: 'Sorry, that advisor is not available.' } }, 'advisorTaken'],
  [{ answer: 200, body: { callId: 7, message: 'Declined' } }, 'failed'],
  [{ answer: 403 }, 'failed'],
  [{ answer: 502 }, 'callInDoubt'],
  [{ answer: 'garbage' }, 'callInDoubt'],
] as const)('a call that is answered with %j: %s', async (answer, type) => {
  await open(now(false))
  const value = { number: '2025550155', countryCode: 'US', dialCode: '1', isValid: true }
  await controller.handled({ type: 'phoneChanged', value })
  market.control.disturb('POST /api/Call', { ...answer, times: 1 })
  await controller.handled({ type: 'confirm' })
  expect(outcome()?.type).toBe(type)
  expect(controller.state.isPlacingCall).toBe(false)
  // The next try doesn't save it once more.
  expect(controller.state.phone.onFile).toMatchObject({ number: value.number })
  expect(market.reports()).toContain('Call Initiate Failed')
})
