import { services } from '#core/locator/service-locator.ts'
import type { Listing } from '#data/models/listing.ts'
import type { ListingSort } from '#data/models/listing-filters.ts'
import { storedFilters } from '../listings/stored-filters.ts'
import type { LoadProfile } from './advisor-detail-controller.ts'

/** Where the customer has found the advisor. */
export interface ProfileSource {
  /** In which order the advisors stood there. */
  readonly sortedBy?: ListingSort | null
  readonly callWebtrackId?: string
  readonly chatWebtrackId?: string
}

/** How an advisor's profile is loaded, at first and whenever the customer is back. */
export function loadOf(listing: Listing, { sortedBy, ...webtrackIds }: ProfileSource): LoadProfile {
  const isFeatured = services.get(storedFilters).isFeaturedSortOption(sortedBy ?? null)
  return {
    type: 'load',
    categoryId: isFeatured ? listing.categoryId : null,
    offerText: listing.offer?.shortDescription,
    ...webtrackIds,
  }
}
