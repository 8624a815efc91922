import { expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Listings } from '../listings/listings.ts'
import { ListingReviewsController } from './listing-reviews-controller.ts'

test('a page that fails leaves the one before, and can be tried again', async () => {
  const marketplace = new TestMarketplace()
  const reviews = new ListingReviewsController(new Listings(marketplace.api, 'ios'), 20001)
  reviews.begin()
  const shows = (state: object) => expect.poll(() => reviews.state).toMatchObject({ isLoading: false, ...state })
  await shows({ listingFeedbacks: { pageIndex: 1 } })

  marketplace.control.disturb('GET /api/listings/*/feedbacks', { answer: 500, times: 1 })
  reviews.add({ type: 'goToPage', page: 4 })
  await shows({ listingFeedbacks: { pageIndex: 1 }, failedPage: 4 })
  // "Try Again" keeps its place until it has worked.
  const failures: (number | null)[] = []
  reviews.listen(({ failedPage }) => failures.push(failedPage))
  reviews.add({ type: 'goToPage', page: 4 })
  await shows({ listingFeedbacks: { pageIndex: 4 }, failedPage: null })
  expect(failures).toEqual([4, null])
})
