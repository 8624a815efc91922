import { type Clock, raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ApiClient } from '#core/network/index.ts'
import { remember } from '#core/platform/remember.ts'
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
  #defaultSort: ListingSort | undefined

  constructor(api: ApiClient, store: SecuredStore, configuredSorts: readonly ListingSort[], clock?: Clock) {
    this.#api = api
    this.#store = store
    this.#configuredSorts = configuredSorts
    this.#clock = clock
    this.#defaultSort = defaultOf(configuredSorts)
  }

  /** The filters as they were left. Without an order of the customer's own they come with the default one. */
  async loadFilterParams(): Promise<FilterParams> {
    const stored = (await this.#store.read('filter_params', FilterParams)) ?? new FilterParams()
    return stored.sortedBy ? stored : stored.with({ sortedBy: await this.loadDefaultSort() })
  }

  /** The marketplace's order, or the app's until that one is known: no list waits for it, and the next one has it. */
  async loadDefaultSort(): Promise<ListingSort | null> {
    const learning = this.#learnDefaultSort()
    if (this.#defaultSort) learning.catch(() => {})
    else await learning
    return this.#defaultSort ?? null
  }

  /** Asks the marketplace for its order, once. */
  readonly #learnDefaultSort = remember(async () => {
    this.#defaultSort = defaultOf(await this.fetchListingSorts())
  })

  /**
   * The same for a list that is opened: whoever has never paid, or wants it so, sees those advisors who take part in
   * offers.
   */
  async loadFilterParamsFor(customer: UserAccount | null, wantsDeals = false): Promise<FilterParams> {
    const stored = await this.loadFilterParams()
    const filter = stored.with({ dealsOnly: wantsDeals || !customer?.firstBilledMinuteDate })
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

  /** Whether advisors stand in the order in which they have paid for their places: then the marketplace counts taps. */
  isFeaturedSortOption(sort: ListingSort | null): boolean {
    const featured = this.#configuredSorts.find(({ sortType }) => sortType === 'FeaturedListings')
    return !!featured && featured.id === sort?.id
  }
}

const defaultOf = (sorts: readonly ListingSort[]) => sorts.find(({ defaultSort }) => defaultSort)

export const storedFilters = new Token<StoredFilters>('StoredFilters')
