import { Pager } from '#core/controller/index.ts'
import type { AdvisorListings, Listing } from '#data/models/listing.ts'

export type ListingsEdit = (listings: readonly Listing[]) => readonly Listing[]

/** Follows the marketplace's pages of advisors. */
export const listingsPager = (fetchPage: (pageNumber: number, limit: number) => Promise<AdvisorListings>) =>
  new Pager<Listing>(
    async (pageNumber, limit) => {
      const { listings, totalCount } = await fetchPage(pageNumber, limit)
      return { rows: listings ?? [], totalCount }
    },
    ({ id }) => id,
  )
