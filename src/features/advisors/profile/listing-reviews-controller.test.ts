import { expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { ListingFeedbacks } from '#data/models/listing-reviews.ts'
import { Listings } from '../listings/listings.ts'
import { ListingReviewsController, placeOf } from './listing-reviews-controller.ts'

test.each([
  { totalCount: 0, pageIndex: 1, pages: [], highBound: 0 },
  { totalCount: 12, pageIndex: 3, pages: [1, 2, 3], highBound: 12 },
  { totalCount: 26, pageIndex: 1, pages: [1, 2, 3, 4, 5], highBound: 5 },
  { totalCount: 30, pageIndex: 2, pages: [1, 2, 3, 4, 5], highBound: 10 },
  { totalCount: 40, pageIndex: 4, pages: [2, 3, 4, 5, 6], highBound: 20 },
  { totalCount: 40, pageIndex: 8, pages: [4, 5, 6, 7, 8], highBound: 40 },
])('page $pageIndex of $totalCount reviews stands among $pages', ({ totalCount, pageIndex, pages, highBound }) => {
  expect(placeOf(new ListingFeedbacks({ totalCount, pageIndex }))).toMatchObject({ pages, highBound })
})

test('a page that fails leaves the one before, and can be tried again', async () => {
  const marketplace = new TestMarketplace()
  const reviews = new ListingReviewsController(new Listings(marketplace.api, 'ios'), 20001)
  const shows = (state: object) => expect.poll(() => reviews.state).toMatchObject({ isLoading: false, ...state })
  await shows({ listingFeedbacks: { pageIndex: 1 } })

  marketplace.control.disturb('GET /api/listings/*/feedbacks', { answer: 500, times: 1 })
  reviews.add({ type: 'goToPage', page: 4 })
  await shows({ listingFeedbacks: { pageIndex: 1 }, failedPage: 4 })
  reviews.add({ type: 'goToPage', page: 4 })
  await shows({ listingFeedbacks: { pageIndex: 4 }, failedPage: null })
})
