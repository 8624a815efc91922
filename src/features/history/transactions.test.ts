import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { DateTime } from '#core/values/index.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { registerHistoryServices, sessionFeedback, transactions } from './index.ts'

let market: TestMarketplace

beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerHistoryServices)
  await market.signIn()
})

const lastMonth = () => {
  const now = new Date(market.clock.now())
  return new DateTime(Date.UTC(now.getFullYear(), now.getMonth() - 1, 15))
}

test('a month comes in pages, whole and the newest first', async () => {
  const load = (index: number) => market.services.get(transactions).fetchTransactions(lastMonth(), index, 20)
  const pages = await Promise.all([load(0), load(1), load(2), load(3)])
  expect(pages.map(({ length }) => length)).toEqual([20, 20, 3, 0])
  const dates = pages.flat().map(({ date }) => date.toDate().getTime())
  expect(dates).toEqual(dates.toSorted((a, b) => b - a))
})

test('only what has just ended can be rated, once', async () => {
  const feedback = market.services.get(sessionFeedback)
  const sessions = await feedback.fetchSessionsAwaitingFeedback()
  const recent = await market.services.get(transactions).fetchRecentConversations()
  expect(sessions.map(({ id }) => id)).toEqual(recent.map(({ sessionId }) => sessionId))
  const [{ id, type }] = sessions as [(typeof sessions)[0]]
  const kind = type === 'CHAT' ? 'chat' : 'call'
  expect((await feedback.fetchStatus(kind, id)).status).toEqual(['ELIGIBLE'])
  await feedback.submitSessionReview(kind, id, 4, 'Kind and clear.')
  expect(await feedback.fetchStatus(kind, id)).toMatchObject({ status: ['RATED'], rating: 4 })
  expect(await feedback.fetchSessionsAwaitingFeedback()).toHaveLength(sessions.length - 1)
  await expect(feedback.submitSessionReview(kind, id, 5, '')).rejects.toMatchObject({ code: 400 })
})

test('nobody gets at the sessions of somebody else', async () => {
  const [session] = await market.services.get(sessionFeedback).fetchSessionsAwaitingFeedback()
  const entries = await market.services.get(transactions).fetchTransactions(lastMonth(), 0, 20)
  const { id } = entries.find(({ majorType }) => majorType === 'chat')!
  const looks = [`0.0.1/chats/${session!.id}/feedback`, `orders/chat/${id}/credit`]
  for (const look of looks) expect((await market.api.get(look)).status).toBe(200)
  await market.signIn('olivia@example.com')
  for (const look of looks) await expect(market.api.get(look)).rejects.toMatchObject({ code: 404 })
  await expect(market.api.get(`users/1001/transactions/chat-details/${id}`)).rejects.toMatchObject({ code: 403 })
})
