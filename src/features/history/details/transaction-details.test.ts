import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { DateTime } from '#core/values/index.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import type { MajorType, Transaction } from '#data/models/transactions.ts'
import { transactions } from '../list/transactions.ts'
import { registerHistoryScreens } from '../register-screens.ts'
import { timeText } from './session-details.tsx'
import { technicalRatingController } from './technical-rating-controller.ts'
import { transactionDetailsController } from './transaction-details-controller.ts'

let market: TestMarketplace
let month: readonly Transaction[]

const load = () => {
  const now = new Date(market.clock.now())
  const lastMonth = new DateTime(Date.UTC(now.getFullYear(), now.getMonth() - 1))
  return market.services.get(transactions).fetchTransactions(lastMonth, 0, 100)
}
beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerHistoryScreens)
  await market.signIn()
  month = await load()
})

const find = (kind: MajorType) =>
  month.find((entry) => entry.majorType === kind && entry.serviceId && !entry.customerTechnicalFeedback)!

test.each(['chat', 'call'] as const)('a %s tells what its entry in the history costs', async (kind) => {
  const transaction = find(kind)
  const details = market.services.get(transactionDetailsController, transaction)
  details.begin()
  await expect.poll(() => details.state.details).toMatchObject({ sessionCost: -transaction.amount })
  expect(details.state.points).toEqual({ available: 1240, tier: 'awaken' })
  expect(market.events).toEqual([['Transaction Details Clicked']])
})

test('points and credit hold nothing up', async () => {
  market.control.disturb('GET /api/loyalty/*', { answer: 'silence' })
  market.control.disturb('GET /api/orders/*', { answer: 500 })
  const details = market.services.get(transactionDetailsController, find('chat'))
  details.begin()
  const later = async () => {
    await market.clock.advance(1_000)
    return details.state
  }
  await expect.poll(later).toMatchObject({ details: {}, points: null, creditResponse: null, hasFailed: false })
})

test('what went wrong reaches the history, and a failure keeps the question open', async () => {
  const transaction = find('chat')
  const rating = market.services.get(technicalRatingController, transaction)
  market.control.disturb('POST /api/users/*', { answer: 'garbage', times: 2 })
  const sending = rating.handled({ type: 'rateSessionGood' })
  await market.clock.advance(5_000)
  await sending
  expect(rating.state).toMatchObject({ rating: null, sending: null })
  expect(rating.state.error?.isTaken).toBe(false)
  await rating.handled({ type: 'rateSessionBad', comment: 'Lines came late' })
  expect(rating.state.rating).toBe(1)
  // The history may not have been loaded since.
  expect(market.services.get(technicalRatingController, transaction).state.rating).toBe(1)
  const entry = (await load()).find(({ id }) => id === transaction.id)
  expect(entry?.customerTechnicalFeedback).toMatchObject({ rating: 1, sessionType: 4, comment: 'Lines came late' })
})

test('the end tells which half of the day it is', () => {
  expect(timeText(DateTime.fromJson('2026-03-05T23:50:00'), 20)).toBe('11:50 - 12:10  AM')
})
