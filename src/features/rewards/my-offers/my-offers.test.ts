import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { offers } from '#data/customer/offers.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import type { Listing } from '#data/models/listing.ts'
import { availabilityChannelManager } from '#features/advisors/index.ts'
import { registerRewards } from '../register.ts'
import { type MyOffersController, myOffersController } from './my-offers-controller.ts'

let market: TestMarketplace
let controller: MyOffersController
let tellOf: (change: RTAdvisorAvailability) => void
let followed: readonly Listing[]
const call = 'GET /api/users/*/offers'

beforeEach(async () => {
  market = customerMarketplace()
  market.services.load(registerRewards)
  const createWatcher = (tell: typeof tellOf) => {
    tellOf = tell
    const watchListingsAvailability = (listings: typeof followed) => {
      followed = listings
    }
    return { watchListingsAvailability, close: () => {} }
  }
  market.services.load((services) => {
    services.lazySingleton(availabilityChannelManager, () => ({ createWatcher }) as never)
  })
  await market.signIn()
  controller = market.services.get(myOffersController)
})
const select = (tab: 'available' | 'past') => controller.handled({ type: 'tabSelected', tab })
const titles = () => controller.state.rows?.map(({ offer }) => offer.title)

test('each tab has its own offers, page by page, whatever is still on its way', async () => {
  market.control.disturb(call, { delay: 2_000, times: 1 })
  const opening = controller.handled({ type: 'opened' })
  await select('past')
  await market.clock.advance(2_000)
  await opening
  expect(controller.state).toMatchObject({ selectedTab: 'past', isLoading: false, hasMore: true })
  expect(controller.state.rows).toHaveLength(20)

  // Back at the end of the list, the customer sets off both.
  await Promise.all((['reload', 'loadMore'] as const).map((type) => controller.handled({ type })))
  expect(controller.state).toMatchObject({ isLoading: false, isLoadingMore: false })
  market.control.disturb(call, { answer: 500, times: 1 })
  await controller.handled({ type: 'loadMore' })
  expect(controller.state).toMatchObject({ hasMoreFailed: true, isLoadingMore: false })
  await controller.handled({ type: 'loadMore' })
  expect(controller.state).toMatchObject({ hasMore: false, hasMoreFailed: false })
  expect(controller.state.rows).toHaveLength(45)
  expect(followed).toEqual(controller.state.rows!.flatMap(({ offer }) => offer.listingInfo ?? []))

  await select('available')
  expect(controller.state.rows).toHaveLength(5)
  expect(market.events.map(([name]) => name)).toEqual([
    'Available Offers Viewed',
    'Past Offers Viewed',
    'Available Offers Viewed',
  ])
})

test('newcomers find here what home tells them', async () => {
  await market.signIn('greta@example.com')
  await controller.handled({ type: 'opened' })
  expect(titles()).toContain('3 free minutes')
  expect(controller.state.rows![0]!.offer.offerBanner).toMatchObject({ title: '3 free minutes', isPrequalified: false })
})

test('an offer that was used is gone, also where the customer was back before it was granted', async () => {
  await controller.handled({ type: 'opened' })
  expect(titles()).toContain('Add $20, get $5 more')
  market.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'none')
  await market.services.get(offers).forget(1)
  await expect.poll(titles).toHaveLength(4)
  expect(titles()).not.toContain('Add $20, get $5 more')
})

test.each(['silence', 500] as const)(
  'an offer can be redeemed where the question for it is answered by %s',
  async (answer) => {
    market.control.disturb('GET /api/users/*/prequalified-offers', { answer })
    const opening = controller.handled({ type: 'opened' })
    await market.clock.advance(5_000)
    await opening
    const offer = controller.state.rows?.find(({ offer }) => offer.type === 'SystemOffer')?.offer
    expect(offer?.offerBanner?.title).toBe('Add $20, get $5 more')
  },
)

test('a failure never looks like no offers', async () => {
  market.control.disturb(call, { answer: 'garbage', times: 1 })
  await controller.handled({ type: 'opened' })
  expect(controller.state).toMatchObject({ rows: null, isLoading: false, hasFailed: true })

  await controller.handled({ type: 'reload' })
  market.control.isOffline = true
  await controller.handled({ type: 'reload' })
  expect(controller.state).toMatchObject({ hasFailed: true })
  expect(controller.state.rows).toHaveLength(5)
})

test('an advisor who leaves can’t be called from here any more', async () => {
  await controller.handled({ type: 'opened' })
  const reachable = () =>
    controller.state
      .rows!.map(({ offer }) => offer.listingInfo)
      .filter((listing) => listing?.availability?.chat?.status === 'available')
      .map((listing) => listing!.advisor!.id!)
  const [advisorId, ...others] = reachable()
  const gone = new AvailabilityStatus({ status: 'offline' })
  tellOf(
    new RTAdvisorAvailability({
      advisorId: advisorId!,
      availability: new ChatCallAvailability({ chat: gone, call: gone }),
    }),
  )
  await expect.poll(reachable).toEqual(others)
})
