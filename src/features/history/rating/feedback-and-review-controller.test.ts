import { beforeEach, expect, test } from 'vitest'
import { analytics } from '#core/analytics/index.ts'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { Draft } from '#data/customer/draft.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { feedbackCenterController } from '../center/feedback-center-controller.ts'
import { registerHistoryScreens } from '../register-screens.ts'
import { canComment, canSubmit, FeedbackAndReviewController, Rating } from './feedback-and-review-controller.ts'
import { sessionFeedback } from './session-feedback.ts'

let market: TestMarketplace
let sessions: readonly { id: number; type: string }[]
let failures: unknown[]

beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerHistoryScreens)
  await market.signIn()
  sessions = await awaiting()
  failures = []
})

const awaiting = () => market.services.get(sessionFeedback).fetchSessionsAwaitingFeedback()

/** As after the app has ended: only the device and the marketplace know what was before. */
async function rate(place = 0) {
  const store = new SecuredStore(market.phone.vault)
  const services = {
    draft: new Draft(store, new StoredUser(store), `rating ${place}`, Rating),
    feedback: market.services.get(sessionFeedback),
    store: market.store,
    analytics: market.services.get(analytics),
    showFailure: (error: unknown) => void failures.push(error),
  }
  const form = new FeedbackAndReviewController(services, {
    sessionId: sessions[place]!.id,
    conversationType: sessions[place]!.type === 'CHAT' ? 'chat' : 'call',
    advisorName: 'Mira',
    advisorId: 1,
  })
  await form.handled({ type: 'opened' })
  return form
}
const submit = async (form: FeedbackAndReviewController, changes: Partial<Rating>) => {
  form.add({ type: 'ratingChanged', changes })
  const submitting = form.handled({ type: 'submitFeedback' })
  await market.clock.advance(70_000)
  await submitting
  return form.state
}
const post = 'POST /api/0.0.1/*'

test('few stars have to be explained first, whatever was chosen before', async () => {
  const form = await rate()
  const after = async (changes: Partial<Rating>) => {
    await form.handled({ type: 'ratingChanged', changes })
    return [canComment(form.state.rating!), canSubmit(form.state)]
  }
  expect(await after({ stars: 5 })).toEqual([true, true])
  expect(await after({ stars: 2 })).toEqual([false, false])
  expect(await after({ issue: 'advisor' })).toEqual([true, true])
  expect(await after({ stars: 0 })).toEqual([false, false])
})

test.each([
  { answer: 'an outage', disturb: { answer: 500 }, button: true },
  { answer: 'a refusal', disturb: { answer: 400 }, button: false },
  { answer: 'a page of somebody on the way', disturb: { answer: 'garbage' }, button: true },
] as const)('after $answer the form keeps everything', async ({ disturb, button }) => {
  const form = await rate()
  market.control.disturb(post, disturb)
  const state = await submit(form, { stars: 4, comment: 'Kind and clear.' })
  expect(state).toMatchObject({ completed: null, isLoading: false })
  expect([failures.length, canSubmit(state)]).toEqual([1, button])
  expect(market.events).toEqual([])
  form.close()
  const reopened = async () => (await rate()).state.rating
  await expect.poll(reopened).toMatchObject({ stars: 4, comment: 'Kind and clear.' })
  market.control.calm()
  expect((await submit(await rate(), {})).completed).toBe(4)
  expect(market.events).toEqual([['Feedback Submitted', { stars: '4.0' }]])
})

test('a rating whose answer got lost has arrived', async () => {
  const form = await rate()
  market.control.disturb(post, { answer: 'lost' })
  expect((await submit(form, { stars: 5 })).completed).toBe(5)
  // The page may be loaded anew before the customer has read the thanks.
  expect((await rate()).state).toMatchObject({ completed: 5 })
})

test('whoever goes back while their rating is being sent isn’t asked for it again', async () => {
  const center = market.services.get(feedbackCenterController)
  const form = await rate()
  market.control.disturb(post, { delay: 1_000 })
  await form.handled({ type: 'ratingChanged', changes: { stars: 5 } })
  const submitting = form.handled({ type: 'submitFeedback' })
  form.close()
  await center.handled({ type: 'load' })
  expect(center.state.items).toHaveLength(sessions.length)
  await market.clock.advance(1_000)
  await submitting
  await expect.poll(() => center.state.items).toHaveLength(sessions.length - 1)
})

test('the store is asked for a review after the first and the sixth five stars', async () => {
  const asked: unknown[] = []
  for (const stars of [5, 4, 5]) {
    const form = await rate(asked.length)
    await submit(form, { stars })
    await form.handled({ type: 'done' })
    form.state.navigateToTransactionsHistory!.take((isAsked) => asked.push(isAsked))
  }
  expect(asked).toEqual([true, false, false])
  await market.store.put('conversation_count', 5)
  const form = await rate(3)
  await submit(form, { stars: 5 })
  await form.handled({ type: 'done' })
  form.state.navigateToTransactionsHistory!.take((isAsked) => asked.push(isAsked))
  expect(asked.at(-1)).toBe(true)
})
