import type { AdvisorListings, Listing } from '#data/models/listing.ts'

export const pageSize = 20

export type ListingsEdit = (listings: readonly Listing[]) => readonly Listing[]

/**
 * The listings of a screen, loaded page by page while single ones change and all are loaded anew. Only the newest load
 * counts: the others answer false, also when they fail.
 */
export class ListingPaginator {
  listings: readonly Listing[] = []
  totalCount = 0
  #pages = 1
  /** With the one on its way. */
  #wantedPages = 1
  #newest = 0
  /** What has changed since the newest load began: its reply may not know it yet. */
  #edits: readonly ListingsEdit[] = []
  /** Listings were taken out, so those of later pages have moved up. */
  #hasGap = false

  /** Pages count from 1. */
  constructor(private readonly fetchPage: (pageNumber: number, limit: number) => Promise<AdvisorListings>) {}

  get count() {
    return this.#pages
  }

  get hasMore() {
    return this.#pages * pageSize < this.totalCount
  }

  /** Loads the pages that are there anew, at least the first one. */
  reload(): Promise<boolean> {
    return this.#load(1, this.#wantedPages * pageSize)
  }

  loadMore(): Promise<boolean> {
    this.#wantedPages = this.#pages + 1
    return this.#hasGap ? this.reload() : this.#load(this.#wantedPages, pageSize)
  }

  /** Forgets all, also what is on its way. */
  clear() {
    this.#newest++
    this.#pages = this.#wantedPages = 1
    this.#hasGap = false
    this.listings = []
    this.totalCount = 0
  }

  edit(edit: ListingsEdit) {
    const { length } = this.listings
    this.#edits = [...this.#edits, edit]
    this.listings = edit(this.listings)
    if (this.listings.length < length) this.#hasGap = true
  }

  async #load(pageNumber: number, limit: number) {
    const run = ++this.#newest
    this.#edits = []
    try {
      const { listings, totalCount } = await this.fetchPage(pageNumber, limit)
      if (run !== this.#newest) return false
      const before = pageNumber === 1 ? [] : this.listings
      // The order may have changed meanwhile, yet nobody stands in a list twice.
      const known = new Set(before.map(({ id }) => id))
      const found = this.#edits.reduce((found, edit) => edit(found), listings ?? [])
      this.listings = [...before, ...found.filter(({ id }) => !known.has(id))]
      this.totalCount = totalCount
      this.#pages = this.#wantedPages = Math.max(1, Math.min(this.#wantedPages, Math.ceil(totalCount / pageSize)))
      if (pageNumber === 1) this.#hasGap = false
      return true
    } catch (error) {
      if (run !== this.#newest) return false
      this.#wantedPages = this.#pages
      throw error
    }
  }
}
