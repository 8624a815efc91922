import { beforeEach, expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Offers } from '#data/customer/offers.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { AvailabilityStatus, ChatCallAvailability } from '#data/models/advisor-status.ts'
import { AdvisorListings, Listing } from '#data/models/listing.ts'
import { TestChannels } from '../live/test-channels.ts'
import { AdvisorRows } from './advisor-rows.ts'
import { Favorites } from './favorites.ts'

let marketplace: TestMarketplace
let favorites: Favorites
let rows: AdvisorRows
let channels: TestChannels
/** Sends the reply that was asked for last, as the marketplace saw its advisors then. */
let answer: () => void

beforeEach(async () => {
  marketplace = new TestMarketplace()
  await marketplace.signIn()
  const { api, store } = marketplace
  const user = new StoredUser(store)
  favorites = new Favorites(api, user)
  channels = new TestChannels()
  const listings = [20001, 20002].map((id) => new Listing({ id, advisor: { id } as never }))
  rows = new AdvisorRows(
    { favorites, offers: new Offers(api, user, store), channels: channels as never },
    {
      fetchPage: () =>
        new Promise((resolve) => {
          answer = () => resolve(new AdvisorListings({ listings, totalCount: 2 }))
        }),
      onChange: () => {},
      onMissed: () => {},
    },
  )
})

const load = async (meanwhile = () => {}) => {
  const loading = rows.reload()
  meanwhile()
  answer()
  await loading
}
const busy = new AvailabilityStatus({ status: 'busy' })
const becomesBusy = (advisorId: number) =>
  channels.tell(
    new RTAdvisorAvailability({ advisorId, availability: new ChatCallAvailability({ chat: busy, call: busy }) }),
  )

test('a list that was sent before a change, or before the marketplace knows of a heart, undoes neither', async () => {
  await load()
  marketplace.control.disturb('POST /api/Listing/*', { delay: 1000, times: 1 })
  const heart = rows.toggleFavorite(20001)
  await load(() => becomesBusy(20002))
  expect(rows.listings).toMatchObject([{ isFavorite: true }, { status: 'busy' }])

  await load(() => void marketplace.clock.advance(1000))
  expect(await heart).toBe(true)
  expect(rows.listings[0]?.isFavorite).toBe(true)
})

test('nobody is followed while nobody looks', async () => {
  await load()
  expect(channels.followed).toEqual(rows.listings)
  rows.pause()
  await load()
  expect(channels.followed).toEqual([])
  rows.resume()
  expect(channels.followed).toEqual(rows.listings)
})
