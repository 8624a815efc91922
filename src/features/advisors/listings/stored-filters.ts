import { type Clock, raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ApiClient } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import { list } from '#core/values/index.ts'
import type { UserAccount } from '#data/models/account.ts'
import { FilterParams, ListingSort } from '#data/models/listing-filters.ts'

/** In ms. Nobody waits any longer for the names of the orders. */
const patience = 5_000

/** How the customer last wanted advisors sorted and filtered, and the orders to choose from. */
export class StoredFilters {
  readonly #api: ApiClient
  readonly #store: SecuredStore
  readonly #configuredSorts: readonly ListingSort[]
  readonly #clock?: Clock

  constructor(api: ApiClient, store: SecuredStore, configuredSorts: readonly ListingSort[], clock?: Clock) {
    this.#api = api
    this.#store = store
    this.#configuredSorts = configuredSorts
    this.#clock = clock
  }

  /** The filters as they were left. Without an order of the customer's own they come with the marketplace's. */
  async loadFilterParams(): Promise<FilterParams> {
    const stored = (await this.#store.read('filter_params', FilterParams)) ?? new FilterParams()
    if (stored.sortedBy) return stored
    const sortedBy = await this.loadDefaultListingSort()
    if (!sortedBy) return stored
    const sorted = stored.with({ sortedBy })
    await this.storeFilterParams(sorted)
    return sorted
  }

  /** The same for a list that is opened: whoever has never paid sees those advisors who make the start cheaper. */
  async loadFilterParamsFor(customer: UserAccount | null): Promise<FilterParams> {
    const stored = await this.loadFilterParams()
    const filter = stored.with({ dealsOnly: !customer?.firstBilledMinuteDate })
    if (!filter.equals(stored)) await this.storeFilterParams(filter)
    return filter
  }

  /** Where nothing more can be stored, advisors can still be looked at. */
  storeFilterParams(filter: FilterParams): Promise<void> {
    return this.#store.put('filter_params', filter).catch(raiseLater)
  }

  /** Those offered now. While the marketplace hangs, the app's own stand in for them. */
  async fetchListingSorts(): Promise<readonly ListingSort[]> {
    const offered = this.#api.get('listing-sorts', list(ListingSort))
    return (await within(patience, offered, this.#clock)) ?? this.#configuredSorts
  }

  async loadDefaultListingSort(): Promise<ListingSort | null> {
    const sorts = await this.fetchListingSorts()
    return sorts.find(({ defaultSort }) => defaultSort) ?? null
  }

  /** Whether advisors stand in the order in which they have paid for their places: then the marketplace counts taps. */
  isFeaturedSortOption(sort: ListingSort | null): boolean {
    const featured = this.#configuredSorts.find(({ sortType }) => sortType === 'FeaturedListings')
    return !!featured && featured.id === sort?.id
  }
}

export const storedFilters = new Token<StoredFilters>('StoredFilters')
