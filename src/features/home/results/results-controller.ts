import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Listing } from '#data/models/listing.ts'
import { type FilteredBy, FilterParams } from '#data/models/listing-filters.ts'
import {
  AdvisorRows,
  type AvailabilityChannelManager,
  type Favorites,
  type StoredFilters,
} from '#features/advisors/index.ts'
import type { BestMatchRepository } from '../best-match/best-match-repository.ts'

export interface ResultsArgs {
  readonly token: string
  /** What was asked for, such as "Love + Tarot". */
  readonly title: string
}

interface ResultsState {
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly advisors: readonly Listing[]
  /** An offer that counts with many advisors. */
  readonly offerTitle: string
  readonly filterParams: FilterParams
  /** Behind the last advisor comes a page with what to do next. */
  readonly selectedCarouselIndex: number
  /** Of the matches, from 0. */
  readonly page: number
  readonly refreshCount: number
}

type ResultsEvent =
  | { type: 'opened' }
  | { type: 'retried' }
  /** The same advisors as they are by now. */
  | { type: 'catchUp' }
  | { type: 'advisorsChanged' }
  | { type: 'conversationTypeChanged'; filteredBy: FilteredBy }
  | { type: 'refreshed' }
  | { type: 'carouselPageChanged'; index: number; leavesVideo: boolean }
  | { type: 'videoWatched' }
  | { type: 'listingViewed'; atReviews: boolean }
  | { type: 'retakeQuizClicked' }
  | { type: 'skipClicked' }
  | { type: 'sightChanged'; isInSight: boolean }

interface Services {
  readonly repository: BestMatchRepository
  readonly favorites: Favorites
  readonly offers: Offers
  readonly channels: AvailabilityChannelManager
  readonly filters: StoredFilters
  readonly user: StoredUser
  readonly analytics: Analytics
}

const pageSize = 3
export const mostRefreshes = 2

/** The advisors who fit what a customer has answered, three at a time. */
export class ResultsController extends ScreenController<ResultsEvent, ResultsState> {
  readonly #advisors: AdvisorRows
  readonly #reportLoaded: () => void

  constructor(services: Services, { token, title }: ResultsArgs) {
    super({
      isLoading: true,
      hasFailed: false,
      advisors: [],
      offerTitle: '',
      filterParams: new FilterParams(),
      selectedCarouselIndex: 0,
      page: 0,
      refreshCount: 0,
    })
    const { repository, filters, user, analytics } = services
    let hasNeverPaid = false
    this.#reportLoaded = () => analytics.trackEvent('Best Match - Listings Viewed', { bm_token: token })
    this.#advisors = this.lifetime.own(
      new AdvisorRows(services, {
        fetchPage: async (_, limit) => {
          const { isLoading, page: pageNumber, filterParams } = this.state
          const { filteredBy, sortedBy } = filterParams
          const wish = { token, pageNumber, limit, filteredBy, sortType: sortedBy?.id, optedIntoOffers: hasNeverPaid }
          const found = await repository.fetchBestMatchListings(wish)
          if (isLoading) return found
          // Who stands on which page may depend on who is free. The customer comes back to the same advisors.
          const listings = this.#advisors.listings.map(
            (known) => found.listings?.find(({ id }) => id === known.id) ?? known,
          )
          return found.with({ listings })
        },
        onChange: () => this.add({ type: 'advisorsChanged' }),
        onMissed: () => this.add({ type: 'catchUp' }),
        pageSize,
      }),
    )
    const start = (emit: Emit<ResultsState>, changes: Partial<ResultsState>) => {
      emit.with({ isLoading: true, hasFailed: false, selectedCarouselIndex: 0, ...changes })
      return this.#load(emit)
    }

    this.handle({
      opened: async (_, emit) => {
        for (let i = 0; i < 2; i++) analytics.trackEvent('Advisor List Viewed', { category: title })
        this.#reportLoaded()
        const [filterParams, customer] = await Promise.all([
          filters.loadFilterParams().catch(() => this.state.filterParams),
          user.getStoredUser(),
        ])
        hasNeverPaid = !customer?.firstBilledMinuteDate
        await start(emit, { filterParams })
      },
      retried: (_, emit) => start(emit, {}),
      catchUp: async (_, emit) => {
        if (this.state.hasFailed) await start(emit, {})
        else if (!this.state.isLoading) await this.#load(emit)
      },
      advisorsChanged: (_, emit) => emit.with({ advisors: this.#advisors.listings }),

      conversationTypeChanged: ({ filteredBy }, emit) =>
        start(emit, { filterParams: this.state.filterParams.with({ filteredBy }), page: 0 }),
      refreshed: whenIdle(async (_, emit) => {
        const { refreshCount, page } = this.state
        if (refreshCount >= mostRefreshes) return
        analytics.trackEvent('Best Match Results - Refresh Clicked')
        // After the last ones come the first ones.
        const isLast = (page + 1) * pageSize >= this.#advisors.totalCount
        await start(emit, { refreshCount: refreshCount + 1, page: isLast ? 0 : page + 1 })
      }),

      carouselPageChanged: ({ index, leavesVideo }, emit) => {
        analytics.trackEvent('Carousel Scrolled', { screen: 'best_match_results' })
        if (leavesVideo) analytics.trackEvent('Video Exited ')
        emit.with({ selectedCarouselIndex: index })
      },
      videoWatched: () => analytics.trackEvent('Video Watched'),
      listingViewed: ({ atReviews }) => {
        analytics.trackEvent('Advisor Listing Viewed', {})
        if (atReviews) analytics.trackEvent('Advisor Cards - Review Star Clicked')
      },
      retakeQuizClicked: () => analytics.trackEvent('Best Match Results - Retake Quiz Clicked'),
      skipClicked: () => analytics.trackEvent('Best Match - Skip Clicked', { screen: 'advisor_selection' }),
      sightChanged: ({ isInSight }) => (isInSight ? this.#advisors.resume() : this.#advisors.pause()),
    })
  }

  async #load(emit: Emit<ResultsState>) {
    try {
      if (!(await this.#advisors.reload())) return
      const { listings: advisors, offerTitle } = this.#advisors
      const selectedCarouselIndex = Math.min(this.state.selectedCarouselIndex, advisors.length)
      emit.with({ isLoading: false, hasFailed: false, advisors, offerTitle, selectedCarouselIndex })
      this.#reportLoaded()
    } catch (error) {
      // Whoever only wanted to know what is new keeps what is there.
      if (this.state.isLoading) emit.with({ isLoading: false, hasFailed: true })
      reportFault(error)
    }
  }
}

export const resultsController = new Token<ResultsController, [results: ResultsArgs]>('ResultsController')
