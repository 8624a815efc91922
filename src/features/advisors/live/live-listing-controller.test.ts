import { beforeEach, expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Offers } from '#data/customer/offers.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { AvailabilityStatus, ChatCallAvailability, type Listing } from '#data/models/listing.ts'
import { Favorites } from '../listings/favorites.ts'
import { Listings } from '../listings/listings.ts'
import { LiveListingController } from './live-listing-controller.ts'
import { TestChannels } from './test-channels.ts'

let marketplace: TestMarketplace
let channels: TestChannels
beforeEach(() => {
  marketplace = new TestMarketplace()
  channels = new TestChannels()
})

function follow(listing: Listing | number) {
  const { api, store } = marketplace
  const user = new StoredUser(store)
  const services = {
    ...{
      listings: new Listings(api, 'ios'),
      favorites: new Favorites(api, user),
      offers: new Offers(api, user, store),
    },
    channels: channels as never,
  }
  return new LiveListingController(services, listing)
}

test('an advisor is followed, whether the page has them already or knows only their number', async () => {
  marketplace.control.disturb('GET /api/Listing', { answer: 500, times: 1 })
  const byId = follow(20001)
  await expect.poll(() => byId.state).toEqual({ listing: null, hasFailed: true })
  byId.add({ type: 'load' })
  await expect.poll(() => byId.state).toMatchObject({ listing: { id: 20001 }, hasFailed: false })
  const listing = byId.state.listing!
  expect(channels.followed).toEqual([listing])
  byId.add({ type: 'stop' })
  await expect.poll(() => channels.followed).toEqual([])

  marketplace.control.isOffline = true
  const known = follow(listing)
  expect(known.state.listing).toBe(listing)
  expect(channels.followed).toEqual([listing])
  const busy = new AvailabilityStatus({ status: 'busy' })
  const availability = new ChatCallAvailability({ chat: busy, call: busy })
  channels.tell(new RTAdvisorAvailability({ advisorId: listing.advisor!.id!, availability }))
  await expect.poll(() => known.state.listing?.status).toBe('busy')
  known.add({ type: 'load' })
  await expect.poll(() => marketplace.control.isOffline && known.state).toMatchObject({ hasFailed: false })
  expect(known.state.listing?.status).toBe('busy')
})
