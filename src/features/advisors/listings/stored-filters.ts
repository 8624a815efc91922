import { Token } from '#core/locator/service-locator.ts'
import type { ApiClient } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { list } from '#core/values/index.ts'
import type { UserAccount } from '#data/models/account.ts'
import { FilterParams, ListingSort } from '#data/models/listing-filters.ts'

/** How the customer last wanted advisors sorted and filtered, and the orders to choose from. */
export class StoredFilters {
  readonly #api: ApiClient
  readonly #store: SecuredStore
  readonly #configuredSorts: readonly ListingSort[]

  constructor(api: ApiClient, store: SecuredStore, configuredSorts: readonly ListingSort[]) {
    this.#api = api
    this.#store = store
    this.#configuredSorts = configuredSorts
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

  storeFilterParams(filter: FilterParams): Promise<void> {
    return this.#store.put('filter_params', filter)
  }

  fetchListingSorts(): Promise<readonly ListingSort[]> {
    return this.#api.get('listing-sorts', list(ListingSort))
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
