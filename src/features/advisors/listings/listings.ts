import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, path } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import { AdvisorAvailabilitiesResponse, AdvisorBusyStatus } from '#data/models/advisor-availability.ts'
import { AdvisorListings, Listing, ListingV2 } from '#data/models/listing.ts'
import { type FilterParams, ListingCount } from '#data/models/listing-filters.ts'
import { FeedbackResponse } from '#data/models/listing-reviews.ts'
import { SearchSuggestionsResponse } from '#data/models/search.ts'
import { countModel, countQuery, type ListingSearch, searchQuery } from './listing-queries.ts'

/** In ms. A count is worth no longer wait. */
const patience = 5_000

/** By which the marketplace knows where a visit to an advisor comes from. */
const platformPageIds = { ios: 60, android: 64, unknown: 0 }

/** The marketplace's advisors. What fails, fails with an `ApiError`. */
export class Listings {
  readonly #api: ApiClient
  readonly #platform: PlatformName
  readonly #clock?: Clock

  constructor(api: ApiClient, platform: PlatformName, clock?: Clock) {
    this.#api = api
    this.#platform = platform
    this.#clock = clock
  }

  searchListings(search: ListingSearch): Promise<AdvisorListings> {
    return this.#api.get('v2/listings', AdvisorListings, { query: searchQuery(search) })
  }

  /** The advisors of a campaign, at its prices. Pages count from 1. */
  fetchDiscountedListings(query: { campaignGuid: string; pageNumber: number; limit: number }) {
    return this.#api.get('v2/listings/discounted', AdvisorListings, { query })
  }

  /** How many advisors fit. Null when nobody knows: that is no reason to say "0". */
  async countListings(topicId: number, filter: FilterParams): Promise<number | null> {
    const query = { type: 'cat', index: 0, size: 500, ...countQuery(countModel(topicId, filter)) }
    try {
      return (await within(patience, this.#api.get('listings/count', ListingCount, { query }), this.#clock)) ?? null
    } catch (error) {
      if (error instanceof ApiError) return null
      throw error
    }
  }

  /** Texts to search for, and advisors, that fit what was typed so far. */
  getSearchSuggestions(query: string) {
    return this.#api.get('search-suggestions', SearchSuggestionsResponse, { query: { domainId: 1, count: 5, query } })
  }

  /** One advisor as lists show them. */
  fetchListing(listingId: number): Promise<Listing> {
    return this.#api.get('Listing', Listing, { query: { id: listingId } })
  }

  /** Name the category where the customer found the advisor on a featured place. */
  fetchAdvisorProfile(listingId: number, categoryId?: number | null) {
    const pageId = categoryId == null ? null : platformPageIds[this.#platform]
    return this.#api.get(path`v2/listings/${listingId}`, ListingV2, { query: { categoryId, pageId } })
  }

  /** What the advisor's page, or a conversation, is opened with where only the id is known. */
  async fetchAdvisor(listingId: number): Promise<Listing> {
    return (await this.fetchAdvisorProfile(listingId)).toAdvisorListing()
  }

  /** Five of the newest reviews. Pages count from 0. */
  fetchReviews(listingId: number, page: number) {
    const query = { index: page, size: 5, sortby: 'MostRecentComments' }
    return this.#api.get(path`listings/${listingId}/feedbacks`, FeedbackResponse, { query })
  }

  /** Whether the advisor is busy for this customer. */
  async fetchAdvisorBusy(advisorId: number, customerId: number): Promise<boolean> {
    const query = { customerId }
    const { isBusy } = await this.#api.get(path`users/${advisorId}/busyStatusForCustomer`, AdvisorBusyStatus, { query })
    return isBusy
  }

  fetchAdvisorAvailabilities(advisorId: number, customerId: number) {
    const query = { consumerId: customerId }
    return this.#api.get(path`users/${advisorId}/availabilities`, AdvisorAvailabilitiesResponse, { query })
  }

  /** Tells the marketplace that a place which an advisor has paid for was tapped. */
  async reportFeaturedClick(listingId: number, categoryId: number) {
    await this.#api.post('listing/featuredClick', {
      isPhoneClick: false,
      serviceId: listingId,
      categoryId,
      platformId: this.#platform,
      pageId: platformPageIds[this.#platform],
    })
  }
}

export const listings = new Token<Listings>('Listings')
