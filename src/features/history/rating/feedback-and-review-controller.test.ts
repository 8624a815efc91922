import { beforeEach, expect, test } from 'vitest'
import { analytics } from '#core/analytics/index.ts'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { registerHistoryScreens } from '../register-screens.ts'
import { canComment, canSubmit, FeedbackAndReviewController } from './feedback-and-review-controller.ts'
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

function rate(place = 0) {
  const services = {
    feedback: market.services.get(sessionFeedback),
    store: market.store,
    analytics: market.services.get(analytics),
    showFailure: (error: unknown) => void failures.push(error),
  }
  return new FeedbackAndReviewController(services, {
    sessionId: sessions[place]!.id,
    conversationType: sessions[place]!.type === 'CHAT' ? 'chat' : 'call',
    advisorName: 'Mira',
    advisorId: 1,
  })
}
const submit = async (form: FeedbackAndReviewController, rating: number, message = '') => {
  form.add({ type: 'selectStar', rating })
  const submitting = form.handled({ type: 'submitFeedback', message })
  await market.clock.advance(70_000)
  await submitting
  return form.state
}
const post = 'POST /api/0.0.1/*'

test('few stars have to be explained first, whatever was chosen before', async () => {
  const form = rate()
  const after = async (event: Parameters<typeof form.handled>[0]) => {
    await form.handled(event)
    return [canComment(form.state), canSubmit(form.state)]
  }
  expect(await after({ type: 'selectStar', rating: 5 })).toEqual([true, true])
  expect(await after({ type: 'selectStar', rating: 2 })).toEqual([false, false])
  expect(await after({ type: 'selectIssue', issue: 'advisor' })).toEqual([true, true])
  expect(await after({ type: 'selectStar', rating: 0 })).toEqual([false, false])
})

test.each([
  { answer: 'an outage', disturb: { answer: 500 }, button: true },
  { answer: 'a refusal', disturb: { answer: 400 }, button: false },
  { answer: 'a page of somebody on the way', disturb: { answer: 'garbage' }, button: true },
] as const)('after $answer the form keeps everything', async ({ disturb, button }) => {
  const form = rate()
  market.control.disturb(post, disturb)
  const state = await submit(form, 4, 'Kind and clear.')
  expect(state).toMatchObject({ rating: 4, completed: null, isLoading: false })
  expect([failures.length, canSubmit(state)]).toEqual([1, button])
  expect(market.events).toEqual([])
  // Also for whoever has left it.
  expect(rate().state).toMatchObject({ rating: 4, comment: 'Kind and clear.' })
  market.control.calm()
  expect((await submit(form, 4)).completed).toBe(4)
  expect(market.events).toEqual([['Feedback Submitted', { stars: '4.0' }]])
})

test('a rating whose answer got lost has arrived', async () => {
  const form = rate()
  market.control.disturb(post, { answer: 'lost' })
  expect((await submit(form, 5)).completed).toBe(5)
  // The page may be loaded anew before the customer has read the thanks.
  const reloaded = rate()
  await reloaded.handled({ type: 'opened' })
  expect(reloaded.state.completed).toBe(5)
})

test('the store is asked for a review after the first and the sixth five stars', async () => {
  const asked: unknown[] = []
  for (const rating of [5, 4, 5, 5]) {
    const form = rate(asked.length)
    await submit(form, rating)
    await form.handled({ type: 'done' })
    form.state.navigateToTransactionsHistory!.take((isAsked) => asked.push(isAsked))
  }
  expect(asked).toEqual([true, false, false, false])
  await market.store.put('conversation_count', 5)
  const form = rate(4)
  await submit(form, 5)
  await form.handled({ type: 'done' })
  form.state.navigateToTransactionsHistory!.take((isAsked) => asked.push(isAsked))
  expect(asked.at(-1)).toBe(true)
})
