import { beforeEach, expect, test } from 'vitest'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import type { Listing } from '#data/models/listing.ts'
import { advisorsMarketplace } from '../test-advisors.ts'
import { liveListingController } from './live-listing-controller.ts'
import type { TestChannels } from './test-channels.ts'

let marketplace: ReturnType<typeof advisorsMarketplace>
let channels: TestChannels
beforeEach(() => {
  marketplace = advisorsMarketplace()
  channels = marketplace.channels
})

const follow = (listing: Listing | number) => {
  const controller = marketplace.services.get(liveListingController, listing)
  controller.begin()
  return controller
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
