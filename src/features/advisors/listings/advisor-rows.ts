import { Pager, type Release } from '#core/controller/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { AdvisorListings, Listing } from '#data/models/listing.ts'
import {
  type AvailabilityChannelManager,
  type AvailabilityWatcher,
  applyListingAvailability,
} from '../live/availability-channel-manager.ts'
import { applyFavorite, type Favorites } from './favorites.ts'

interface Services {
  readonly favorites: Favorites
  readonly offers: Offers
  readonly channels: AvailabilityChannelManager
}

interface Source {
  /** Pages count from 1. */
  fetchPage(pageNumber: number, limit: number): Promise<AdvisorListings>
  /** An advisor has come or gone, or a heart was given or taken: show the listings as they are now. */
  onChange(): void
  /** Some of this may have passed unheard, as during a long sleep: load them anew. */
  onMissed(): void
  /** Prices of their own leave no room for offers. */
  hasOffers?(): boolean
  pageSize?: number
  /** What the page was handed: it is followed at once. */
  known?: readonly Listing[]
}

/** The advisors on a screen, page by page, with this customer's offers and hearts, and whether they can be reached now. */
export class AdvisorRows {
  /** An offer that counts with many advisors. */
  offerTitle = ''
  readonly #services: Services
  readonly #source: Source
  readonly #pager: Pager<Listing>
  readonly #watcher: AvailabilityWatcher
  readonly #stopListening: Release
  #isFollowing = true

  constructor(services: Services, source: Source) {
    this.#services = services
    this.#source = source
    this.#pager = new Pager<Listing>(this.#fetchPage, ({ id }) => id, source.pageSize)
    this.#watcher = services.channels.createWatcher(
      (change) => this.#edit((listings) => applyListingAvailability(listings, change)),
      source.onMissed,
    )
    this.#stopListening = services.favorites.listen((change) =>
      this.#edit((listings) => applyFavorite(listings, change)),
    )
    if (source.known) {
      this.#pager.rows = source.known
      this.resume()
    }
  }

  get listings() {
    return this.#pager.rows
  }

  get totalCount() {
    return this.#pager.totalCount
  }

  get pageCount() {
    return this.#pager.count
  }

  get hasMore() {
    return this.#pager.hasMore
  }

  /** Loads the pages that are there anew, at least the first one. Answers false where a newer load has taken over. */
  reload = () => this.#followed(this.#pager.reload())

  /** The same for the next page. */
  loadMore = () => this.#followed(this.#pager.loadMore())

  clear() {
    this.#pager.clear()
  }

  remove(listingId: number) {
    this.#pager.edit((listings) => listings.filter(({ id }) => id !== listingId))
  }

  /** Gives an advisor the customer's heart, or takes it back. Answers what counts now, or null where that was refused. */
  async toggleFavorite(listingId: number): Promise<boolean | null> {
    const isFavorite = !this.listings.find(({ id }) => id === listingId)?.isFavorite
    return (await this.#services.favorites.toggleFavoriteListing(listingId, isFavorite)) ? isFavorite : null
  }

  /** Nobody sees the advisors for a while. */
  pause() {
    this.#isFollowing = false
    this.#watcher.stop()
  }

  resume() {
    this.#isFollowing = true
    this.#watcher.watchListingsAvailability(this.listings)
  }

  close() {
    this.#stopListening()
    this.#watcher.close()
  }

  readonly #fetchPage = async (pageNumber: number, limit: number) => {
    const { favorites, offers } = this.#services
    const loading = this.#source.fetchPage(pageNumber, limit)
    const hasOffers = this.#source.hasOffers?.() ?? true
    const [{ listings, totalCount }, offer] = await Promise.all([
      hasOffers ? offers.loadActiveAdvisorOffers(loading) : loading,
      hasOffers ? offers.fetchSpecialOffer() : null,
    ])
    this.offerTitle = offer?.tinyDescription ?? ''
    return { rows: favorites.withHearts(listings ?? []), totalCount }
  }

  async #followed(loading: Promise<boolean>) {
    const isNewest = await loading
    if (isNewest && this.#isFollowing) this.#watcher.watchListingsAvailability(this.listings)
    return isNewest
  }

  #edit(edit: (listings: readonly Listing[]) => readonly Listing[]) {
    this.#pager.edit(edit)
    this.#source.onChange()
  }
}
