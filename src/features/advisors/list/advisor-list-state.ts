import type { OneShot } from '#core/controller/index.ts'
import type { ApiError } from '#core/network/index.ts'
import type { Listing } from '#data/models/listing.ts'
import type { FilterParams } from '#data/models/listing-filters.ts'
import type { SessionFeeEligibility } from '#data/models/loyalty.ts'
import type { Discounts } from '#data/models/remote-content.ts'
import type { FilterChip } from './filter-chips.ts'

export type AdvisorListEvent =
  | { type: 'opened' }
  /** The filter may have changed, the customer tries again, or time has passed. */
  | { type: 'reload' }
  | { type: 'loadMore' }
  | { type: 'removeChip'; chip: FilterChip }
  | { type: 'toggleFavorite'; listingId: number }
  | { type: 'advisorsChanged' }
  | { type: 'filterOptionsClicked' }
  | { type: 'searchClicked' }
  /** The app is in the foreground again, or leaves it. */
  | { type: 'screenShown' }
  | { type: 'screenHidden' }
  /** Another page covers the list, or is gone. */
  | { type: 'sightChanged'; isInSight: boolean }

export interface AdvisorListState {
  readonly title: string
  readonly description: string
  /** What the campaign takes off, where the list is that of a campaign. */
  readonly discounts: Discounts | null
  /** Null until the list has been opened. */
  readonly filterParams: FilterParams | null
  readonly sessionFeeEligibility: SessionFeeEligibility | null
  readonly isLogged: boolean
  readonly listAdvisors: readonly Listing[]
  readonly advisorsCount: number
  readonly currentPage: number
  /** An offer that counts with many advisors. */
  readonly offerTitle: string
  /** The whole list loads, and the customer waits for it. */
  readonly loading: boolean
  /** There is nothing to show because it couldn't be loaded. */
  readonly hasFailed: boolean
  readonly showMoreAdvisorButton: boolean
  readonly paginationLoading: boolean
  readonly hasPaginationFailed: boolean
  readonly onError: OneShot<ApiError> | null
}
