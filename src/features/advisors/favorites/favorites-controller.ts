import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, ScreenController } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ConnectivityWatcher, reportFault } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Listing } from '#data/models/listing.ts'
import { FavoriteFiltersSortType, FetchFavoriteListings } from '#data/models/listing-filters.ts'
import { AdvisorRows } from '../listings/advisor-rows.ts'
import type { FavoriteChange, Favorites } from '../listings/favorites.ts'
import type { AvailabilityChannelManager } from '../live/availability-channel-manager.ts'

export type FavoritesEvent =
  | { type: 'opened' }
  /** From the start, in the order that the customer chooses now or has chosen before. */
  | { type: 'load'; sortType?: FavoriteFiltersSortType }
  /** The rows that are shown may be out of date. New ones quietly take their places. */
  | { type: 'refresh' }
  | { type: 'loadMore' }
  | { type: 'toggleFavorite'; listingId: number }
  | { type: 'advisorsChanged' }
  /** A heart was given or taken, on whichever screen. */
  | ({ type: 'favoriteChanged' } & FavoriteChange)
  | { type: 'exploreAdvisorsClicked' }
  | { type: 'searchClicked' }

interface FavoriteAdvisorsState {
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
  readonly network: Pick<ConnectivityWatcher, 'isOffline'>
  readonly clock: Clock
}

const screen = 'my_favorite_advisors_list'

/** The advisors that the customer has given a heart. */
export class FavoritesController extends ScreenController<FavoritesEvent, FavoriteAdvisorsState> {
  readonly #advisors: AdvisorRows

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
    const { favorites, user, store, analytics, network } = services
    this.#advisors = this.lifetime.own(
      new AdvisorRows(services, {
        fetchPage: (pageNumber, limit) => {
          const { sortType } = this.state
          const isAvailable = pageNumber > 1 && sortType === 'recentlyContactedAvailable' ? true : null
          const wish = new FetchFavoriteListings({ pageNumber, limit, sortType, isAvailable })
          return favorites.fetchFavoriteListings(wish)
        },
        onChange: () => this.add({ type: 'advisorsChanged' }),
        onMissed: () => this.add({ type: 'refresh' }),
      }),
    )
    this.lifetime.onClose(favorites.listen((heart) => this.add({ type: 'favoriteChanged', ...heart })))

    this.handle({
      opened: () => {
        if (!network.isOffline) this.add({ type: 'load' })
      },
      load: async ({ sortType: chosen }, emit) => {
        analytics.trackEvent('Favorites Page Viewed')
        this.#advisors.clear()
        emit.with({ isLoading: true, hasError: false })
        // Where nothing more can be stored, the order counts until the app ends.
        if (chosen) await store.put('favorite_filters_sort_type', chosen).catch(raiseLater)
        const stored = await store.read('favorite_filters_sort_type')
        const sortType =
          FavoriteFiltersSortType.members.find((member) => member === stored) ?? 'recentlyContactedAvailable'
        emit.with({ sortType, advisors: [] })
        if (await user.hasStoredUser()) await this.#load(emit, this.#advisors.reload)
        else emit.with({ isLoading: false, isFetchingMore: false, hasMoreAdvisorsToLoad: false })
      },

      refresh: (_, emit) => this.#load(emit, this.#advisors.reload),

      loadMore: async (_, emit) => {
        emit.with({ isFetchingMore: true, hasFetchingMoreFailed: false })
        await this.#load(emit, this.#advisors.loadMore)
      },

      toggleFavorite: async ({ listingId }) => {
        if ((await this.#advisors.toggleFavorite(listingId)) !== null)
          analytics.trackEvent('Advisor Favorited', { screen })
      },

      advisorsChanged: (_, emit) => emit.with({ advisors: this.#advisors.listings }),

      favoriteChanged: async ({ listingId, isFavorite, isSettled }, emit) => {
        const isListed = this.#advisors.listings.some(({ id }) => id === listingId)
        // At once: later, the next one would move under the finger that is on its way there.
        if (!isFavorite) this.#advisors.remove(listingId)
        const { listings, hasMore } = this.#advisors
        emit.with({ advisors: listings })
        if (!isSettled) return
        const isUsedUp = listings.length === 0 && hasMore
        if (isUsedUp || (isFavorite && !isListed)) await this.#load(emit, this.#advisors.reload)
      },

      exploreAdvisorsClicked: () => analytics.trackEvent('Favorites Tab - Explore Advisors CTA Clicked'),
      searchClicked: () => {
        for (const name of [screen, 'favorite']) analytics.trackEvent('Search Button Clicked', { screen: name })
      },
    })
  }

  async #load(emit: Emit<FavoriteAdvisorsState>, load: () => Promise<boolean>) {
    try {
      if (!(await load())) return
      // The marketplace may not know yet who has lost their heart.
      for (const { id, isFavorite } of this.#advisors.listings) if (!isFavorite) this.#advisors.remove(id)
      const { listings, hasMore, offerTitle } = this.#advisors
      emit.with({
        isLoading: false,
        hasError: false,
        advisors: listings,
        hasMoreAdvisorsToLoad: hasMore,
        isFetchingMore: false,
        hasFetchingMoreFailed: false,
        offerTitle,
      })
    } catch (error) {
      const { isLoading, isFetchingMore } = this.state
      emit.with({
        isLoading: false,
        hasError: isLoading,
        isFetchingMore: false,
        hasFetchingMoreFailed: isFetchingMore,
      })
      reportFault(error)
    }
  }
}

export const favoritesController = new Token<FavoritesController>('FavoritesController')
