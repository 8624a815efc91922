import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { Listing } from '#data/models/listing.ts'
import { FavoriteFiltersSortType, FetchFavoriteListings } from '#data/models/listing-filters.ts'
import { applyFavorite, type FavoriteChange, type Favorites } from '../listings/favorites.ts'
import { type ListingsEdit, listingsPager } from '../listings/listings-pager.ts'
import {
  type AvailabilityChannelManager,
  type AvailabilityWatcher,
  applyListingAvailability,
} from '../live/availability-channel-manager.ts'

export type FavoritesEvent =
  /** From the start, in the order that the customer chooses now or has chosen before. */
  | { type: 'load'; sortType?: FavoriteFiltersSortType }
  /** The rows that are shown may be out of date. New ones quietly take their places. */
  | { type: 'refresh' }
  | { type: 'loadMore' }
  | { type: 'toggleFavorite'; listingId: number }
  | { type: 'favoriteChanged'; change: FavoriteChange }
  | { type: 'availabilityChanged'; change: RTAdvisorAvailability }
  | { type: 'exploreAdvisorsClicked' }
  | { type: 'searchClicked' }

export interface FavoriteAdvisorsState {
  readonly isLoading: boolean
  readonly hasError: boolean
  readonly advisors: readonly Listing[]
  readonly sortType: FavoriteFiltersSortType
  readonly hasMoreAdvisorsToLoad: boolean
  readonly isFetchingMore: boolean
  readonly hasFetchingMoreFailed: boolean
  /** An offer that counts with many advisors. */
  readonly offerTitle: string
}

interface Services {
  readonly favorites: Favorites
  readonly offers: Offers
  readonly channels: AvailabilityChannelManager
  readonly user: StoredUser
  readonly store: SecuredStore
  readonly analytics: Analytics
  readonly clock?: Clock
}

const screen = 'my_favorite_advisors_list'

/** The advisors that the customer has given a heart. */
export class FavoritesController extends ScreenController<FavoritesEvent, FavoriteAdvisorsState> {
  readonly #services: Services
  readonly #pages = listingsPager((pageNumber, limit) => this.#fetchPage(pageNumber, limit))
  readonly #watcher: AvailabilityWatcher
  #offerTitle = ''

  constructor(services: Services) {
    super(
      {
        isLoading: true,
        hasError: false,
        advisors: [],
        sortType: 'recentlyContactedAvailable',
        hasMoreAdvisorsToLoad: false,
        isFetchingMore: false,
        hasFetchingMoreFailed: false,
        offerTitle: '',
      },
      services.clock,
    )
    this.#services = services
    const { favorites, channels, user, store, analytics } = services
    this.#watcher = this.lifetime.own(
      channels.createWatcher(
        (change) => this.add({ type: 'availabilityChanged', change }),
        () => this.add({ type: 'refresh' }),
      ),
    )
    this.lifetime.onClose(favorites.listen((change) => this.add({ type: 'favoriteChanged', change })))

    this.handle({
      load: async ({ sortType: chosen }, emit) => {
        analytics.trackEvent('Favorites Page Viewed')
        this.#pages.clear()
        emit.with({ isLoading: true, hasError: false })
        if (chosen) await store.put('favorite_filters_sort_type', chosen)
        const stored = await store.read('favorite_filters_sort_type')
        const sortType =
          FavoriteFiltersSortType.members.find((member) => member === stored) ?? 'recentlyContactedAvailable'
        emit.with({ sortType, advisors: [] })
        if (await user.hasStoredUser()) await this.#load(emit, () => this.#pages.reload())
        else emit.with({ isLoading: false, isFetchingMore: false, hasMoreAdvisorsToLoad: false })
      },

      refresh: (_, emit) => this.#load(emit, () => this.#pages.reload()),

      loadMore: async (_, emit) => {
        emit.with({ isFetchingMore: true, hasFetchingMoreFailed: false })
        await this.#load(emit, () => this.#pages.loadMore())
      },

      toggleFavorite: async ({ listingId }) => {
        const isFavorite = !this.state.advisors.find(({ id }) => id === listingId)?.isFavorite
        if (await favorites.toggleFavoriteListing(listingId, isFavorite))
          analytics.trackEvent('Advisor Favorited', { screen })
      },

      favoriteChanged: async ({ change }, emit) => {
        const { listingId, isFavorite, isSettled } = change
        this.#edit(emit, (listings) => applyFavorite(listings, change))
        if (!isSettled) return
        const isListed = this.#pages.rows.some(({ id }) => id === listingId)
        if (!isFavorite) this.#edit(emit, (listings) => listings.filter(({ id }) => id !== listingId))
        const isUsedUp = this.#pages.rows.length === 0 && this.#pages.hasMore
        if (isUsedUp || (isFavorite && !isListed)) await this.#load(emit, () => this.#pages.reload())
      },

      availabilityChanged: ({ change }, emit) => {
        this.#edit(emit, (listings) => applyListingAvailability(listings, change))
      },

      exploreAdvisorsClicked: () => analytics.trackEvent('Favorites Tab - Explore Advisors CTA Clicked'),
      searchClicked: () => {
        for (const name of [screen, 'favorite']) analytics.trackEvent('Search Button Clicked', { screen: name })
      },
    })
  }

  async #fetchPage(pageNumber: number, limit: number) {
    const { favorites, offers } = this.#services
    const { sortType } = this.state
    const isAvailable = pageNumber > 1 && sortType === 'recentlyContactedAvailable' ? true : null
    const wish = new FetchFavoriteListings({ pageNumber, limit, sortType, isAvailable })
    const [found, offer] = await Promise.all([
      offers.loadActiveAdvisorOffers(favorites.fetchFavoriteListings(wish)),
      offers.fetchSpecialOffer(),
    ])
    this.#offerTitle = offer?.tinyDescription ?? ''
    return found
  }

  async #load(emit: Emit<FavoriteAdvisorsState>, load: () => Promise<boolean>) {
    try {
      if (!(await load())) return
      const { rows, hasMore } = this.#pages
      this.#watcher.watchListingsAvailability(rows)
      emit.with({
        isLoading: false,
        hasError: false,
        advisors: rows,
        hasMoreAdvisorsToLoad: hasMore,
        isFetchingMore: false,
        hasFetchingMoreFailed: false,
        offerTitle: this.#offerTitle,
      })
    } catch (error) {
      const { isLoading, isFetchingMore } = this.state
      emit.with({
        isLoading: false,
        hasError: isLoading,
        isFetchingMore: false,
        hasFetchingMoreFailed: isFetchingMore,
      })
      if (!(error instanceof ApiError)) throw error
    }
  }

  #edit(emit: Emit<FavoriteAdvisorsState>, edit: ListingsEdit) {
    this.#pages.edit(edit)
    emit.with({ advisors: this.#pages.rows })
  }
}

export const favoritesController = new Token<FavoritesController>('FavoritesController')
