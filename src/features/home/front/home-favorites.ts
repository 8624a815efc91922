import type { Listing } from '#data/models/listing.ts'
import { FetchFavoriteListings } from '#data/models/listing-filters.ts'
import { type AdvisorsInRow, HomeRow, type RowServices, rowLength } from './home-row.ts'

interface Source {
  /** Those in the other rows: whoever gets a heart there is among the favorites at once. */
  others(): readonly Listing[]
  onChange(): void
}

/** The customer's favorites on home. */
export class HomeFavorites extends HomeRow {
  readonly #source: Source
  readonly #stopListening: () => void
  /** Hearts given since the last load, by listing, and whether the marketplace knows them. */
  readonly #given = new Map<number, boolean>()

  constructor(services: RowServices, source: Source) {
    super(services, {
      fetch: (limit) => {
        const wish = { pageNumber: 1, limit, sortType: 'recentlyContactedAvailable', isAvailable: false } as const
        return services.favorites.fetchFavoriteListings(new FetchFavoriteListings(wish), 'home')
      },
      onChange: source.onChange,
    })
    this.#source = source
    this.#stopListening = services.favorites.listen(({ listingId, isFavorite, isSettled }) => {
      if (isFavorite) this.#given.set(listingId, isSettled)
      else this.#given.delete(listingId)
      source.onChange()
      const isIn = ({ listings }: AdvisorsInRow) => listings?.some(({ id }) => id === listingId)
      // Somebody moves up, or has got the heart on a page whose advisors home doesn't know.
      if (isSettled && (isFavorite ? !isIn(this.content) : isIn(super.content))) void this.load()
    })
  }

  /** New ones stand at the end, so there may be no room for them. */
  override get content(): AdvisorsInRow {
    const known = super.content
    if (!known.listings) return known
    const favorites = new Map(known.listings.map((listing) => [listing.id, listing]))
    for (const listing of this.#source.others())
      if (this.#given.has(listing.id) && !favorites.has(listing.id)) favorites.set(listing.id, listing)
    return { ...known, listings: [...favorites.values()].filter(({ isFavorite }) => isFavorite).slice(0, rowLength) }
  }

  override async load() {
    const settled = [...this.#given].filter(([, isSettled]) => isSettled)
    const isNewer = await super.load()
    if (isNewer) for (const [id] of settled) this.#given.delete(id)
    return isNewer
  }

  override close() {
    this.#stopListening()
    super.close()
  }
}
