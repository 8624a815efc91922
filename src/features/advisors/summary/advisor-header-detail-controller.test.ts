import { expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Offers } from '#data/customer/offers.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { ListingOffer } from '#data/models/listing.ts'
import { Listings } from '../listings/listings.ts'
import { AdvisorHeaderDetailController } from './advisor-header-detail-controller.ts'

test("the listing's own offer goes first, and is there even if the profile is not", async () => {
  const { api, store, control } = new TestMarketplace()
  const listings = new Listings(api, 'ios')
  const listing = (await listings.fetchListing(20001)).with({
    offer: new ListingOffer({ shortDescription: 'First 5 mins free' }),
  })
  const shows = async (state: object) => {
    const controller = new AdvisorHeaderDetailController(
      listings,
      new Offers(api, new StoredUser(store), store),
      listing,
    )
    controller.begin()
    await expect.poll(() => controller.state).toMatchObject({ isLoading: false, ...state })
  }
  await shows({ offerTitle: 'First 5 mins free', advisorData: { listingId: 20001 } })
  control.disturb('GET /api/v2/listings/*', { answer: 500 })
  await shows({ offerTitle: 'First 5 mins free', advisorData: null })
})
