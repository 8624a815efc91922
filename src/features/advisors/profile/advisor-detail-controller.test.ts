import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Offers } from '#data/customer/offers.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { ChatCallAvailability } from '#data/models/advisor-status.ts'
import type { Listing } from '#data/models/listing.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { Favorites } from '../listings/favorites.ts'
import { Listings } from '../listings/listings.ts'
import { TestChannels } from '../live/test-channels.ts'
import { AdvisorDetailController } from './advisor-detail-controller.ts'

let marketplace: TestMarketplace
let listings: Listings
let listing: Listing
let reported: [name: string, properties?: Readonly<Record<string, unknown>>][]
let channels: TestChannels

beforeEach(async () => {
  marketplace = new TestMarketplace()
  reported = []
  await marketplace.signIn()
  listings = new Listings(marketplace.api, 'ios')
  const search = { pageNumber: 1, limit: 20, filter: new FilterParams({ status: 'available' }) }
  listing = (await listings.searchListings(search)).listings!.find(({ isFavorite }) => !isFavorite)!
})

function open(hasPaymentMethods = async () => true) {
  const { api, store } = marketplace
  const user = new StoredUser(store)
  channels = new TestChannels()
  const controller = new AdvisorDetailController(
    {
      ...{ listings, user, platform: 'ios', hasPaymentMethods },
      favorites: new Favorites(api, user),
      offers: new Offers(api, user, store),
      channels: channels as never,
      analytics: { trackEvent: (...event) => void reported.push(event) },
    },
    listing,
  )
  controller.add({ type: 'load' })
  return controller
}

async function openLoaded(...given: Parameters<typeof open>) {
  const controller = open(...given)
  await expect.poll(() => controller.state.isLoaded).toBe(true)
  return controller
}

test('a profile begins with what the card knew, and whoever presses something then has seen it', async () => {
  marketplace.control.disturb('GET /api/v2/listings/*', { delay: 1000 })
  const controller = open()
  const { id: listingId, picture: profilePictureUrl, advisor, pricePerMinute, availability, starRating } = listing
  expect(controller.state).toMatchObject({
    isLoaded: false,
    profile: { listingId, profilePictureUrl, advisor, pricePerMinute, availability, starRating },
  })
  controller.add({ type: 'conversationNowClicked', isChat: true })
  await expect.poll(() => marketplace.clock.advance(1000).then(() => controller.state.isLoaded)).toBe(true)
  expect(reported.map(([name]) => name)).toEqual(['Advisor Detail Viewed', 'Chat Now Button Clicked'])
})

const gone = () =>
  new RTAdvisorAvailability({ advisorId: listing.advisor!.id!, availability: new ChatCallAvailability() })

test('an advisor who goes takes nothing from the profile, and nobody follows them in the background', async () => {
  const controller = await openLoaded()
  expect(channels.followed).toMatchObject([{ advisor: listing.advisor }])
  expect(reported[0]).toMatchObject(['Advisor Detail Viewed', { listing_id: listing.id }])
  controller.add({ type: 'toggleFavorite' })
  await settled()
  channels.tell(gone())
  await settled()
  expect(controller.state.profile).toMatchObject({ isFavorite: true, availability: { chat: { status: 'offline' } } })
  expect((await listings.fetchListing(listing.id)).isFavorite).toBe(true)

  controller.add({ type: 'stopWatching' })
  await settled()
  expect(channels.followed).toEqual([])
})

test('a refused heart is taken back', async () => {
  const controller = await openLoaded()
  marketplace.control.disturb('POST /api/Listing/*/favorite', { answer: 500 })
  const hearts: (boolean | undefined)[] = []
  controller.listen(({ profile }) => hearts.push(profile?.isFavorite))
  controller.add({ type: 'toggleFavorite' })
  await expect.poll(() => hearts).toEqual([true, false])
})

test('a reply that is older than what the customer sees changes none of it', async () => {
  const controller = await openLoaded()
  const body = { data: controller.state.profile!.toJson() }
  marketplace.control.disturb('GET /api/v2/listings/*', { delay: 1000, answer: 200, body })
  controller.add({ type: 'load', offerText: 'Half price' })
  await settled()
  controller.add({ type: 'toggleFavorite' })
  channels.tell(gone())
  const reportsLater = async () => {
    await marketplace.clock.advance(1000)
    return reported
  }
  await expect.poll(reportsLater).toHaveLength(2)
  await settled()
  expect(controller.state).toMatchObject({
    profile: { isFavorite: true, availability: { chat: { status: 'offline' } } },
    offerTitle: 'Half price',
  })
})

test('a failed profile can be tried again, and one that is there stays and is followed', async () => {
  marketplace.control.disturb('GET /api/v2/listings/*', { answer: 500, times: 1 })
  const controller = open()
  await expect.poll(() => controller.state.hasFailed).toBe(true)
  controller.add({ type: 'load' })
  await expect.poll(() => controller.state).toMatchObject({ hasFailed: false, isLoaded: true })

  marketplace.control.disturb('GET /api/v2/listings/*', { answer: 500 })
  controller.add({ type: 'stopWatching' })
  controller.add({ type: 'load' })
  await settled()
  channels.tell(gone())
  await settled()
  expect(controller.state).toMatchObject({
    hasFailed: false,
    profile: { listingId: listing.id, availability: { chat: { status: 'offline' } } },
  })
})

test('arranging is reported of customers who can pay', async () => {
  const poor = await openLoaded(async () => false)
  poor.add({ type: 'arrangeClicked', kind: 'call' })
  const rich = await openLoaded()
  rich.add({ type: 'arrangeClicked', kind: 'call' })
  await settled()
  const arranged = reported.filter(([name]) => name !== 'Advisor Detail Viewed')
  expect(arranged).toEqual([
    [
      'Arrange Call Button Clicked',
      {
        ...{ listing_id: listing.id, advisor_id: listing.advisor!.id, source: 'Advisor Detail Page' },
        ...{ availability_busy_status: 'Arrange Call Button Clicked', availability_call: 'arrange' },
        availability_chat: listing.availability!.chat.status,
      },
    ],
  ])
})
