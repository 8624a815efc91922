import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { registerRewards } from '../register.ts'
import { freeMinutesController } from './free-minutes-controller.ts'

let market: TestMarketplace

beforeEach(() => {
  market = customerMarketplace()
  market.services.load(registerRewards)
})

async function open(email?: string) {
  await market.signIn(email)
  const controller = market.services.get(freeMinutesController)
  await controller.handled({ type: 'load' })
  return controller
}

test('minutes from advisors go before the introductory ones', async () => {
  expect((await open()).state.found).toMatchObject({
    totalFreeMinutes: 8,
    fromAdvisors: [{ freeMinutes: 3 }, { freeMinutes: 5 }],
  })
  expect((await open('olivia@example.com')).state.found).toEqual({ totalFreeMinutes: 3, fromAdvisors: [] })
})

test('a failure is told, and takes nothing away', async () => {
  const controller = await open()
  const { found } = controller.state
  market.control.disturb('GET /api/users/*/offers/advisor', { answer: 500, times: 1 })
  await controller.handled({ type: 'load' })
  expect(controller.state).toMatchObject({ found, hasFailed: true, isLoading: false })
  await controller.handled({ type: 'load' })
  expect(controller.state.hasFailed).toBe(false)
})

test('an advisor is looked up once, and a failure is told', async () => {
  const controller = await open()
  const { id: listingId } = controller.state.found!.fromAdvisors[0]!.advisor!
  const tap = () => controller.handled({ type: 'openFreeMinutesAdvisor', listingId })
  const found: unknown[] = []
  controller.listen(({ listingToNavigateTo }) => listingToNavigateTo?.take((listing) => found.push(listing.id)))
  await Promise.all([tap(), tap()])
  expect(found).toEqual([listingId])

  market.control.isOffline = true
  await tap()
  expect(controller.state).toMatchObject({ isOpening: false, failure: expect.anything() })
})
