import type { UserAccount } from '#data/models/account.ts'
import type { AppConfig } from '#data/models/app-config.ts'
import { AdvisorListings } from '#data/models/listing.ts'
import { FilterParams, type ListingSort, PriceRange } from '#data/models/listing-filters.ts'
import type { Discounts, MarketingCampaigns } from '#data/models/remote-content.ts'
import { type TopicEntry, topicEntries } from '#data/topic-catalogue.ts'
import type { Campaigns, Listings, StoredFilters } from '#features/advisors/index.ts'
import { HomeFavorites } from './home-favorites.ts'
import { HomeRow, type RowServices } from './home-row.ts'
import type { HomeState } from './home-state.ts'

export interface AdvisorServices extends RowServices {
  readonly listings: Listings
  readonly campaigns: Campaigns
  readonly filters: StoredFilters
  readonly running: MarketingCampaigns
  readonly config: Pick<AppConfig, 'homeScreenTopics' | 'filterDefaultPriceRange'>
}

/** Stands for no topic: the advisors that a campaign makes cheaper. */
const discountRowId = -2

/** The rows of advisors on home, and the campaigns that lead to others. */
export class HomeAdvisors {
  readonly favorites: HomeFavorites
  readonly #services: AdvisorServices
  readonly #onChange: () => void
  readonly #rows: readonly { readonly topic: TopicEntry; readonly row: HomeRow }[]
  #filter = new FilterParams()
  #sortedBy: ListingSort | null = null
  #discounts: readonly Discounts[] | null = null
  /** Which rows have a place, by their topics, as far as that is settled. */
  readonly #places = new Map<number, boolean>()

  constructor(services: AdvisorServices, whenChanged: () => void) {
    const onChange = () => {
      this.#settlePlaces()
      whenChanged()
    }
    this.#services = services
    this.#onChange = onChange
    const { listings, config, running } = services
    const discounted = new HomeRow(services, {
      fetch: async (limit) => {
        const campaignGuid = this.#discounts?.[0]?.campaignGuid
        if (!campaignGuid) return new AdvisorListings({ listings: [] })
        return listings.fetchDiscountedListings({ campaignGuid, limit, pageNumber: 1 })
      },
      onChange,
      // Prices of their own leave no room for offers.
      hasOffers: () => false,
    })
    const topics = topicEntries(config.homeScreenTopics).map((topic) => {
      const search = (limit: number) =>
        listings.searchListings({ categoryId: topic.id, pageNumber: 1, limit, filter: this.#filter })
      return { topic, row: new HomeRow(services, { fetch: search, onChange }) }
    })
    const title = running.marketingCampaignList.find(({ discounts }) => discounts)?.discounts?.shortTitle ?? ''
    this.#rows = [{ topic: { id: discountRowId, title }, row: discounted }, ...topics]
    const others = () => this.#rows.flatMap(({ row }) => row.content.listings ?? [])
    this.favorites = new HomeFavorites(services, { others, onChange })
  }

  get content(): Pick<HomeState, 'discounts' | 'favorites' | 'rows' | 'sortedBy'> {
    const { homeScreenTopics } = this.#services.config
    const rows = this.#rows.map(({ topic, row }) => {
      const discounts = (topic.id === discountRowId && this.#discounts?.[0]) || null
      const hasPlace = !!this.#places.get(topic.id)
      return {
        topic: discounts ? { ...topic, title: discounts.shortTitle } : topic,
        name: (discounts ?? homeScreenTopics.find(({ id }) => id === topic.id))?.name ?? '',
        discounts,
        hasPlace,
        ...row.content,
      }
    })
    return { discounts: this.#discounts, favorites: this.favorites.content, rows, sortedBy: this.#sortedBy }
  }

  /** Nobody sees the rows now: those without advisors may go, and others come. */
  rearrange() {
    this.#places.clear()
    this.#settlePlaces()
  }

  /** Rows without advisors have none. But where others stand below already, none comes and none goes. */
  #settlePlaces() {
    for (const [place, { topic, row }] of this.#rows.entries()) {
      const { listings, hasFailed } = row.content
      const before = this.#places.get(topic.id)
      if (before || (!listings && !hasFailed)) continue
      const isFilled = hasFailed || !!listings?.length
      const isFollowed = this.#rows.slice(place + 1).some((below) => this.#places.get(below.topic.id))
      // Until a row was known, something stood in its place.
      this.#places.set(topic.id, before === undefined ? isFilled || isFollowed : isFilled && !isFollowed)
    }
  }

  /** Loads all but the favorites, side by side. */
  async load(customer: UserAccount | null) {
    await Promise.all([this.#loadDiscounts(), this.#loadTopics(customer)])
  }

  retry(topicId: number) {
    return this.#rows.find(({ topic }) => topic.id === topicId)?.row.retry()
  }

  async #loadDiscounts() {
    const { running, campaigns } = this.#services
    const found = await Promise.all(
      running.marketingCampaignList.map(
        ({ discounts }) => discounts && campaigns.fetchDiscounts(discounts.campaignGuid),
      ),
    )
    this.#discounts = found.filter((discounts) => discounts !== null)
    this.#onChange()
    await this.#rows[0]!.row.load()
  }

  /** A special offer shows other advisors. Until there is a new answer, the last one counts: mostly it is still true. */
  async #loadTopics(customer: UserAccount | null) {
    const { offers } = this.#services
    const hadOffer = offers.hadSpecialOffer(customer)
    const loading = hadOffer !== undefined && this.#loadTopicsFor(customer, hadOffer)
    const hasOffer = !!(await offers.fetchSpecialOffer()) || !!offers.hadSpecialOffer(customer)
    await Promise.all([loading, hasOffer !== hadOffer && this.#loadTopicsFor(customer, hasOffer)])
  }

  /** Whoever has never paid sees the advisors who make the start cheaper. */
  async #loadTopicsFor(customer: UserAccount | null, dealsOnly: boolean) {
    const { filters, config } = this.#services
    const sortedBy = await filters.loadDefaultSort().catch(() => null)
    const { type, max } = config.filterDefaultPriceRange
    const priceRange = customer?.firstBilledMinuteDate ? undefined : new PriceRange({ type, max })
    this.#filter = new FilterParams({ sortedBy, priceRange, dealsOnly })
    this.#sortedBy = sortedBy
    await Promise.all(this.#rows.slice(1).map(({ row }) => row.load()))
  }

  get #all() {
    return [this.favorites, ...this.#rows.map(({ row }) => row)]
  }

  pause() {
    for (const row of this.#all) row.pause()
  }

  resume() {
    for (const row of this.#all) row.resume()
  }

  close() {
    for (const row of this.#all) row.close()
  }
}
