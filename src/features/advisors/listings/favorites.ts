import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { AdvisorListings } from '#data/models/listing.ts'
import {
  type FavoriteFiltersListingType,
  FavoriteFiltersSortType,
  type FetchFavoriteListings,
} from '#data/models/listing-filters.ts'
import type { StoredUser } from '#features/account/index.ts'

/** The advisors that the signed-in customer has given a heart. */
export class Favorites {
  readonly #api: ApiClient
  readonly #user: StoredUser

  constructor(api: ApiClient, user: StoredUser) {
    this.#api = api
    this.#user = user
  }

  /** Pages count from 1. */
  async fetchFavoriteListings(
    { pageNumber, limit, sortType, isAvailable }: FetchFavoriteListings,
    page: FavoriteFiltersListingType = 'favoritesPage',
  ): Promise<AdvisorListings> {
    const query = {
      pageNumber,
      limit,
      sortType: FavoriteFiltersSortType.of(sortType).code,
      listingType: page === 'home' ? '' : '2',
      isAvailable,
    }
    const userId = await this.#user.getStoredUserId()
    return this.#api.get(path`v2/users/${userId}/favorite-listings`, AdvisorListings, { query })
  }

  async toggleFavoriteListing(listingId: number, state: boolean) {
    await this.#api.post(path`Listing/${listingId}/favorite`, { state })
  }
}

export const favorites = new Token<Favorites>('Favorites')
