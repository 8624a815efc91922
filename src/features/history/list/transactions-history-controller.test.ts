import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { DateTime } from '#core/values/index.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { registerHistoryScreens } from '../register-screens.ts'
import { type TransactionsHistoryController, transactionsHistoryController } from './transactions-history-controller.ts'

let market: TestMarketplace
let history: TransactionsHistoryController

beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerHistoryScreens)
  await market.signIn()
  history = market.services.get(transactionsHistoryController)
})

/** A month of the past. */
const select = (monthsAgo: number) => {
  const now = new Date(market.clock.now())
  const period = new DateTime(Date.UTC(now.getFullYear(), now.getMonth() - monthsAgo))
  return history.handled({ type: 'selectTransactionsPeriod', period })
}
const loadMore = () => history.handled({ type: 'loadNextTransactionsPage' })
const count = () => history.state.transactions?.length
const call = 'GET /api/account/transactions'

test.each([
  { monthsAgo: 1, pages: [20, 40, 43] },
  { monthsAgo: 2, pages: [20, 20] },
  { monthsAgo: 3, pages: [0] },
  { monthsAgo: 4, pages: [7] },
])('a month of $pages.length pages ends', async ({ monthsAgo, pages }) => {
  await select(monthsAgo)
  const counts = [count()]
  while (history.state.hasMore) {
    await loadMore()
    counts.push(count())
  }
  expect(counts).toEqual(pages)
})

test('a page that failed is asked for again, and takes nothing away', async () => {
  await select(1)
  market.control.disturb(call, { answer: 500 })
  await loadMore()
  expect(history.state).toMatchObject({ hasLoadingMoreFailed: true, isLoadingMore: false, hasMore: true })
  await history.handled({ type: 'load' })
  expect([count(), history.state.hasFailed]).toEqual([20, false])
  market.control.calm()
  await loadMore()
  expect(count()).toBe(40)
  await history.handled({ type: 'load' })
  expect(count()).toBe(40)
})

test('a page that comes after another month was chosen stays out of it', async () => {
  await select(1)
  market.control.disturb(call, { delay: 1000, times: 1 })
  const late = loadMore()
  await expect.poll(() => history.state.isLoadingMore).toBe(true)
  await select(4)
  await market.clock.advance(1000)
  await late
  expect(history.state).toMatchObject({ isLoadingMore: false, hasMore: false })
  expect(count()).toBe(7)
})
