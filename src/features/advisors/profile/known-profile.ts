import { Data, type Listing } from '#data/models/listing.ts'

/** As much of an advisor's profile as a card tells. Null where the listing comes from a place that knows less. */
export function knownProfile(listing: Listing): Data | null {
  const { id, advisor, availability, pricePerMinute } = listing
  if (!advisor?.name || !availability || pricePerMinute === null) return null
  return new Data({
    ...listing,
    listingId: id,
    title: listing.title ?? '',
    salespitch: listing.salesPitch,
    introVideoUrl: listing.introVideo,
    profilePictureUrl: listing.picture,
    starRating: listing.starRating ?? listing.averageRating ?? 0,
    readingsCount: listing.lifetimeTransactionCount,
  })
}
