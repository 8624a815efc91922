import { ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { ListingFeedbacks } from '#data/models/listing-reviews.ts'
import type { Listings } from '../listings/listings.ts'

interface AdvisorReviewState {
  readonly isLoading: boolean
  /** The page that is shown. It stays until the next one is there. */
  readonly listingFeedbacks: ListingFeedbacks | null
  /** The number of the page that couldn't be loaded, also while it is tried again. */
  readonly failedPage: number | null
}

type AdvisorReviewEvent = { type: 'opened' } | { type: 'goToPage'; page: number }

/** What customers say about an advisor, five reviews at a time. Pages count from 1. */
export class ListingReviewsController extends ScreenController<AdvisorReviewEvent, AdvisorReviewState> {
  constructor(listings: Listings, listingId: number) {
    super({ isLoading: true, listingFeedbacks: null, failedPage: null })
    this.handle({
      opened: () => this.add({ type: 'goToPage', page: 1 }),
      goToPage: whenIdle(async ({ page }, emit) => {
        emit.with({ isLoading: true })
        try {
          const listingFeedbacks = await listings.fetchReviews(listingId, page - 1)
          emit({ isLoading: false, listingFeedbacks, failedPage: null })
        } catch (error) {
          emit.with({ isLoading: false, failedPage: page })
          reportFault(error)
        }
      }),
    })
  }
}

export const listingReviewsController = new Token<ListingReviewsController, [listing: Listing]>(
  'ListingReviewsController',
)
