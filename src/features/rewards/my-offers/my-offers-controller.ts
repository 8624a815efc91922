import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, type PageOfRows, Pager, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import type { OfferType, UserOffer } from '#data/models/user-offers.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import { type AvailabilityChannelManager, applyListingAvailability } from '#features/advisors/index.ts'
import { offersPerPage, type UserOffers } from '../user-offers.ts'

type MyOffersEvent =
  | { type: 'opened' }
  | { type: 'tabSelected'; tab: OfferType }
  | { type: 'loadMore' }
  /** Loads anew what is there, while it can still be seen. */
  | { type: 'reload' }
  | { type: 'advisorChanged'; change: RTAdvisorAvailability }

/** An offer has no id of its own: what tells it from the others is its place. */
export interface OfferRow {
  readonly place: number
  readonly offer: UserOffer
}

interface MyOffersState {
  readonly selectedTab: OfferType
  /** Null until they are known. */
  readonly rows: readonly OfferRow[] | null
  readonly hasMore: boolean
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly isLoadingMore: boolean
  readonly hasMoreFailed: boolean
  /** The moment that the texts about their ends speak of. */
  readonly asOf: number
}

interface Services {
  readonly analytics: Analytics
  readonly userOffers: UserOffers
  readonly offers: Pick<Offers, 'fetchRedeemableSpecialOffer' | 'last' | 'listen'>
  readonly channels: Pick<AvailabilityChannelManager, 'createWatcher'>
  readonly clock: Clock
}

/** In ms. The list doesn't wait any longer for what one of its offers leads to. */
const patience = 5_000

const viewed = { available: 'Available Offers Viewed', past: 'Past Offers Viewed' }

/** The offers that were made to the customer: the open ones, and those of the past. */
export class MyOffersController extends ScreenController<MyOffersEvent, MyOffersState> {
  readonly #services: Services
  /** Of the chosen tab. What comes for another one has nothing to say any more. */
  #pager: Pager<OfferRow>

  constructor(services: Services) {
    super(startOf('available'))
    this.#services = services
    this.#pager = this.#pagerOf('available')
    const advisors = this.lifetime.own(
      services.channels.createWatcher(
        (change) => this.add({ type: 'advisorChanged', change }),
        () => this.add({ type: 'reload' }),
      ),
    )
    const show = (emit: Emit<MyOffersState>, { rows, hasMore }: Pager<OfferRow>) => {
      const idle = { isLoading: false, hasFailed: false, isLoadingMore: false, hasMoreFailed: false }
      emit.with({ ...idle, rows, hasMore, asOf: services.clock.now() })
      advisors.watchListingsAvailability(rows.flatMap(({ offer }) => offer.listingInfo ?? []))
    }
    const load = async (emit: Emit<MyOffersState>) => {
      const pager = this.#pager
      emit.with({ isLoading: true })
      const isLoaded = await this.#attempt(pager, pager.reload(), () =>
        // More of them may have been on their way, too.
        emit.with({ isLoading: false, hasFailed: true, isLoadingMore: false }),
      )
      if (isLoaded) show(emit, pager)
    }
    const openTab = (tab: OfferType, emit: Emit<MyOffersState>) => {
      services.analytics.trackEvent(viewed[tab])
      this.#pager = this.#pagerOf(tab)
      emit(startOf(tab))
      return load(emit)
    }
    this.handle({
      opened: (_, emit) => openTab('available', emit),
      tabSelected: ({ tab }, emit) => openTab(tab, emit),
      reload: (_, emit) => load(emit),
      loadMore: async (_, emit) => {
        const pager = this.#pager
        emit.with({ isLoadingMore: true, hasMoreFailed: false })
        const fail = () => emit.with({ isLoadingMore: false, hasMoreFailed: true })
        if (await this.#attempt(pager, pager.loadMore(), fail)) show(emit, pager)
      },
      advisorChanged: ({ change }, emit) => {
        this.#pager.edit((rows) => rows.map((row) => withAvailability(row, change)))
        if (this.state.rows) emit.with({ rows: this.#pager.rows })
      },
    })
    this.lifetime.onClose(services.offers.listen(() => this.add({ type: 'reload' })))
  }

  /** Whether a load has brought what still counts. */
  async #attempt(pager: Pager<OfferRow>, loading: Promise<boolean>, fail: () => void) {
    try {
      return (await loading) && pager === this.#pager
    } catch (error) {
      if (pager === this.#pager) fail()
      reportFault(error)
      return false
    }
  }

  #pagerOf(type: OfferType) {
    return new Pager<OfferRow>(
      (first, limit) => this.#fetch(type, first, limit / offersPerPage),
      ({ place }) => place,
    )
  }

  async #fetch(type: OfferType, first: number, count: number): Promise<PageOfRows<OfferRow>> {
    const { userOffers } = this.#services
    // The marketplace never gives more than one page at a time.
    const fetching = Array.from({ length: count }, (_, index) => userOffers.fetchUserOffers(type, first + index))
    const [offerBanner, ...pages] = await Promise.all([
      type === 'available' ? this.#findBanner() : undefined,
      ...fetching,
    ])
    const rows = pages.flatMap(({ offers }, page) =>
      (offers ?? []).map((offer, index) => ({
        place: (first - 1 + page) * offersPerPage + index,
        offer: offer.type === 'SystemOffer' ? offer.with({ offerBanner }) : offer,
      })),
    )
    return { rows, totalCount: pages.at(-1)!.totalCount }
  }

  /** What offers of the marketplace lead to. Undefined where nobody can tell: then their own word counts. */
  async #findBanner(): Promise<OfferBanner | null | undefined> {
    const { offers, clock } = this.#services
    const offer = await within(patience, offers.fetchRedeemableSpecialOffer(), clock)
    if (offer) return offerBannerFromOffer(offer, clock.now())
    return offer === null && offers.last.areKnown(['offer']) ? null : undefined
  }
}

const startOf = (selectedTab: OfferType): MyOffersState => ({
  selectedTab,
  rows: null,
  hasMore: false,
  isLoading: true,
  hasFailed: false,
  isLoadingMore: false,
  hasMoreFailed: false,
  asOf: 0,
})

/** The row itself where it is about somebody else, so that it isn't drawn again. */
function withAvailability(row: OfferRow, change: RTAdvisorAvailability): OfferRow {
  const { listingInfo } = row.offer
  if (listingInfo?.advisor?.id !== change.advisorId) return row
  const [listing] = applyListingAvailability([listingInfo], change)
  return { ...row, offer: row.offer.with({ listingInfo: listing }) }
}

export const myOffersController = new Token<MyOffersController>('MyOffersController')
