import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, inTurn, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import { Debouncer } from '#core/timing/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Topics } from '#data/models/app-config.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { AdvisorRows } from '../listings/advisor-rows.ts'
import type { Campaigns } from '../listings/campaigns.ts'
import type { Favorites } from '../listings/favorites.ts'
import { withTopicFilters } from '../listings/listing-queries.ts'
import type { Listings } from '../listings/listings.ts'
import type { StoredFilters } from '../listings/stored-filters.ts'
import type { AvailabilityChannelManager } from '../live/availability-channel-manager.ts'
import { type AdvisorListArgs, findTopic } from './advisor-list-args.ts'
import type { AdvisorListEvent, AdvisorListState } from './advisor-list-state.ts'

interface Services {
  readonly listings: Listings
  readonly favorites: Favorites
  readonly offers: Offers
  readonly campaigns: Campaigns
  readonly filters: StoredFilters
  readonly channels: AvailabilityChannelManager
  readonly user: StoredUser
  readonly analytics: Analytics
  readonly topics: Topics
  readonly clock: Clock
}

const screen = 'advisor_list'

/** The advisors of a topic, of a campaign, or those that a search finds. */
export class AdvisorListController extends ScreenController<AdvisorListEvent, AdvisorListState> {
  readonly #services: Services
  readonly #list: AdvisorListArgs
  readonly topic: ReturnType<typeof findTopic>
  readonly #advisors: AdvisorRows
  /** Loads the list anew once nothing has happened for a while. */
  readonly #refresh: Debouncer
  #isShown = true
  #isInSight = true
  /** The list should have been refreshed while it was covered. */
  #isOverdue = false
  /** How many advisors the marketplace has counted last, or null where it couldn't, and with which filter. */
  #counted: { readonly filter: FilterParams; readonly count: number | null } | undefined

  constructor(services: Services, list: AdvisorListArgs) {
    const topic = findTopic(services.topics, list)
    super(
      {
        title: list.keyword || (list.campaignGuid && list.title) || topic.title,
        description: topic.description,
        discounts: null,
        filterParams: null,
        sessionFeeEligibility: services.offers.last.sessionFee,
        isLogged: false,
        listAdvisors: [],
        advisorsCount: 0,
        currentPage: 1,
        offerTitle: '',
        loading: true,
        hasFailed: false,
        showMoreAdvisorButton: false,
        paginationLoading: false,
        hasPaginationFailed: false,
        onError: null,
      },
      services.clock,
    )
    this.#services = services
    this.#refresh = this.lifetime.own(new Debouncer(180_000, services.clock))
    this.#list = list
    this.topic = topic
    this.#advisors = this.lifetime.own(
      new AdvisorRows(services, {
        fetchPage: (pageNumber, limit) => this.#fetchPage(pageNumber, limit),
        onChange: () => this.add({ type: 'advisorsChanged' }),
        onMissed: () => this.add({ type: 'reload' }),
        hasOffers: () => !this.#campaignGuid,
      }),
    )
    this.handle({
      opened: (_, emit) => this.#attempt(emit, () => this.#open(emit)),

      reload: async (_, emit) => {
        this.#isOverdue = !this.#isInSight
        if (this.#isOverdue) return
        const { filterParams, hasFailed } = this.state
        if (hasFailed) emit.with({ loading: true, hasFailed: false })
        if (filterParams) await this.#attempt(emit, () => this.#reload(emit))
        else if (hasFailed) await this.#attempt(emit, () => this.#open(emit))
      },

      loadMore: async (_, emit) => {
        this.#noteActivity()
        emit.with({ paginationLoading: true, hasPaginationFailed: false })
        await this.#attempt(emit, async () => {
          if (await this.#advisors.loadMore()) this.#show(emit, this.#advisors.pageCount)
        })
      },

      // In turn, so that the second of two chips is taken from a filter without the first.
      removeChip: inTurn(async ({ chip }) => {
        await services.filters.storeFilterParams(chip.removeFrom(await services.filters.loadFilterParams()))
        this.add({ type: 'reload' })
      }),

      toggleFavorite: async ({ listingId }) => {
        this.#noteActivity()
        if (await this.#advisors.toggleFavorite(listingId))
          services.analytics.trackEvent('Advisor Favorited', { screen })
      },

      advisorsChanged: (_, emit) => emit.with({ listAdvisors: this.#advisors.listings }),

      filterOptionsClicked: () => {
        this.#noteActivity()
        services.analytics.trackEvent('Filter & Sort - Show Filter Options Clicked')
      },
      searchClicked: () => {
        services.analytics.trackEvent('Search Button Clicked', { screen: 'my_favorite_advisors_list' })
      },

      screenShown: () => {
        this.#isShown = true
        this.#advisors.resume()
        this.add({ type: 'reload' })
      },
      screenHidden: () => {
        this.#isShown = false
        this.#refresh.cancel()
        this.#advisors.pause()
      },
      sightChanged: async ({ isInSight }) => {
        const isBack = isInSight && !this.#isInSight
        this.#isInSight = isInSight
        if (isBack && (this.#isOverdue || (await this.#hasCustomerChanged()))) this.add({ type: 'reload' })
      },
    })
  }

  get #campaignGuid() {
    return this.#list.campaignGuid || this.state.discounts?.campaignGuid
  }

  /** Finds out whose list it is, then loads it. */
  async #open(emit: Emit<AdvisorListState>) {
    const { user, filters, campaigns, offers, analytics } = this.#services
    const { title, subtitle, campaignGuid, hasDiscounts, dealsOnly } = this.#list
    analytics.trackEvent('Advisor List Viewed', { category: title })
    // The banners come into sight as soon as they are known. What is told later, they keep to themselves.
    await offers.last.recall()
    emit.with({ sessionFeeEligibility: offers.last.sessionFee })
    const customer = await user.getStoredUser()
    const filterParams = await filters.loadFilterParamsFor(customer, dealsOnly)

    const discounts = hasDiscounts || campaignGuid ? await campaigns.fetchDiscounts(campaignGuid) : null
    emit.with({ filterParams, discounts, isLogged: !!customer })
    if (this.#campaignGuid) {
      const description = discounts?.description || subtitle || ''
      emit.with({ title: (campaignGuid && title) || discounts?.longTitle || this.state.title, description })
    }
    analytics.trackEvent('Advisor List Viewed', { category: title })
    void offers.fetchSessionFeeEligibility().then((sessionFeeEligibility) => {
      emit.with({ sessionFeeEligibility })
    })
    await this.#load(emit)
  }

  /** Other filters, offers and fees count for a visitor who has signed in meanwhile. */
  async #hasCustomerChanged() {
    return (await this.#services.user.hasStoredUser()) !== this.state.isLogged
  }

  /** The customer only waits for it where the filter has changed. Otherwise the new rows quietly take their places. */
  async #reload(emit: Emit<AdvisorListState>) {
    if (await this.#hasCustomerChanged()) return this.#open(emit)
    const filterParams = await this.#services.filters.loadFilterParams()
    const loading = this.state.loading || !filterParams.equals(this.state.filterParams)
    emit.with({ filterParams, loading })
    await this.#load(emit)
  }

  async #load(emit: Emit<AdvisorListState>) {
    this.#noteActivity()
    if (!(await this.#advisors.reload())) return
    this.#show(emit, 1)
    await this.#count(emit)
  }

  #fetchPage(pageNumber: number, limit: number) {
    const { listings } = this.#services
    const { keyword } = this.#list
    const campaignGuid = this.#campaignGuid
    // A campaign's pages are always asked for from the first one on.
    if (campaignGuid)
      return listings.fetchDiscountedListings({ campaignGuid, pageNumber: 1, limit: pageNumber * limit })

    const filter = keyword ? new FilterParams({ status: 'any' }) : this.#filter
    return listings.searchListings({ categoryId: this.topic.categoryId, pageNumber, limit, filter, keyword })
  }

  get #filter() {
    return withTopicFilters(this.state.filterParams!, this.topic.filters)
  }

  async #count(emit: Emit<AdvisorListState>) {
    if (this.#list.keyword || this.#campaignGuid) return
    const filter = this.#filter
    const count = await this.#services.listings.countListings(this.topic.categoryId, filter)
    if (!filter.equals(this.#filter)) return
    this.#counted = { filter, count }
    emit.with({ advisorsCount: this.#advisorsCount })
  }

  /** By the marketplace's own count. Until it is known, that of the loaded pages counts. */
  get #advisorsCount() {
    const { listings, totalCount, hasMore } = this.#advisors
    if (!hasMore) return listings.length
    const count = this.#counted?.filter.equals(this.#filter) ? this.#counted.count : null
    return Math.max(count ?? totalCount, listings.length)
  }

  #show(emit: Emit<AdvisorListState>, currentPage: number) {
    const { listings, hasMore, offerTitle } = this.#advisors
    emit.with({
      listAdvisors: listings,
      advisorsCount: this.#advisorsCount,
      currentPage,
      offerTitle,
      loading: false,
      hasFailed: false,
      showMoreAdvisorButton: hasMore,
      paginationLoading: false,
      hasPaginationFailed: false,
    })
  }

  /** Whatever happens, nobody waits for ever. Only what the customer waits for is worth a word. */
  async #attempt(emit: Emit<AdvisorListState>, load: () => Promise<void>) {
    try {
      await load()
    } catch (error) {
      const { loading, paginationLoading } = this.state
      const isKnown = error instanceof ApiError
      if (loading) emit.with({ loading: false, hasFailed: true, onError: isKnown ? new OneShot(error) : null })
      if (paginationLoading) emit.with({ paginationLoading: false, hasPaginationFailed: true })
      if (!isKnown) throw error
    }
  }

  #noteActivity() {
    if (this.#isShown) this.#refresh.run(() => this.add({ type: 'reload' }))
  }
}

export const advisorListController = new Token<AdvisorListController, [list: AdvisorListArgs]>('AdvisorListController')
