import { beforeEach, expect, test } from 'vitest'
import { UnconfirmedError } from '#core/network/index.ts'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { DateTime, text } from '#core/values/index.ts'
import { draftOf } from '#data/customer/draft.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import type { MajorType, Transaction } from '#data/models/transactions.ts'
import { transactions } from '../list/transactions.ts'
import { registerHistoryScreens } from '../register-screens.ts'
import { timeText } from './session-details.tsx'
import { TechnicalRatingController } from './technical-rating-controller.ts'
import { transactionDetails } from './transaction-details.ts'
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

test('what went wrong reaches the history, however often the customer has to try', async () => {
  const transaction = find('chat')
  const failures: unknown[] = []
  const open = async () => {
    const draft = draftOf(market.services, 'problem', text)
    const details = market.services.get(transactionDetails)
    const page = new TechnicalRatingController(details, transaction, draft, (error) => failures.push(error))
    await page.handled({ type: 'opened' })
    return page
  }
  const rating = await open()
  await rating.handled({ type: 'commentChanged', comment: 'Lines came late' })
  // Nobody knows whether it has arrived, and the customer has left the page.
  market.control.disturb('POST /api/users/*', { answer: 'garbage', times: 2 })
  const sending = rating.handled({ type: 'rateSessionBad' })
  await null
  rating.close()
  await sending
  expect(failures).toEqual([expect.any(UnconfirmedError)])

  const ratingAnew = await open()
  expect(ratingAnew.state).toMatchObject({ rating: null, comment: 'Lines came late' })
  await ratingAnew.handled({ type: 'rateSessionBad' })
  // The history may not have been loaded since.
  expect((await open()).state).toMatchObject({ rating: 1, comment: '' })
  const entry = (await load()).find(({ id }) => id === transaction.id)
  expect(entry?.customerTechnicalFeedback).toMatchObject({ rating: 1, sessionType: 4, comment: 'Lines came late' })
})

test('the end tells which half of the day it is', () => {
  expect(timeText(DateTime.fromJson('2026-03-05T23:50:00'), 20)).toBe('11:50 - 12:10  AM')
})
