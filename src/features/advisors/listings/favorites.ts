import { Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, isRefusal, orNothing, path, reportFault } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { AdvisorListings, Listing } from '#data/models/listing.ts'
import {
  type FavoriteFiltersListingType,
  FavoriteFiltersSortType,
  type FetchFavoriteListings,
} from '#data/models/listing-filters.ts'

export interface FavoriteChange {
  readonly listingId: number
  readonly isFavorite: boolean
  /** The marketplace knows it. Until then the heart may still go back. */
  readonly isSettled: boolean
}

/** The advisors that the signed-in customer has given a heart. */
export class Favorites {
  readonly #changes = new Listeners<FavoriteChange>()
  /** Hears of every heart that is given, taken or refused, on whichever screen. */
  readonly listen = this.#changes.listen
  /** The hearts that are on their way to the marketplace, by listing: what is wanted, and what it will know in the end. */
  readonly #hearts = new Map<number, { readonly isFavorite: boolean; readonly known: Promise<boolean> }>()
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

  /** Answers whether the marketplace has agreed. Nobody waits for that to see the heart change. */
  async toggleFavoriteListing(listingId: number, isFavorite: boolean): Promise<boolean> {
    this.#changes.tell({ listingId, isFavorite, isSettled: false })
    // One after the other: whoever taps again wants the last tap to count, however long the first one takes.
    const before = this.#hearts.get(listingId)?.known ?? Promise.resolve(!isFavorite)
    const send = async (known: boolean) => (await this.#send(listingId, isFavorite)) ?? known
    const heart = { isFavorite, known: before.then(send) }
    this.#hearts.set(listingId, heart)
    const known = await heart.known
    if (this.#hearts.get(listingId) === heart) {
      this.#hearts.delete(listingId)
      this.#changes.tell({ listingId, isFavorite: known, isSettled: true })
    }
    return known === isFavorite
  }

  /** What the marketplace has sent, where it doesn't know the customer's last taps yet. */
  withHearts(listings: readonly Listing[]): readonly Listing[] {
    return listings.map((listing) => {
      const heart = this.#hearts.get(listing.id)
      return heart ? listing.with({ isFavorite: heart.isFavorite }) : listing
    })
  }

  /** What the marketplace has then. Without an answer it is still what it was. */
  async #send(listingId: number, isFavorite: boolean): Promise<boolean | undefined> {
    try {
      await this.#api.post(path`Listing/${listingId}/favorite`, { state: isFavorite }, null, { isRepeatable: true })
      return isFavorite
    } catch (error) {
      reportFault(error)
      if (isRefusal(error)) return
      // Only the answer may have got lost.
      return (await orNothing(this.#api.get('Listing', Listing, { query: { id: listingId } })))?.isFavorite
    }
  }
}

export const favorites = new Token<Favorites>('Favorites')

/** The listings after a heart was given or taken. The others stay the same objects. */
export const applyFavorite = (listings: readonly Listing[], { listingId, isFavorite }: FavoriteChange) =>
  listings.map((listing) =>
    listing.id === listingId && listing.isFavorite !== isFavorite ? listing.with({ isFavorite }) : listing,
  )
