/**
 * Advisors: finding them, following whether they can be reached, and their cards. A screen that uses the services below
 * first says `services.load(registerAdvisorsServices)`.
 */
export { type Favorites, favorites } from './listings/favorites.ts'
export { type Listings, listings } from './listings/listings.ts'
export { listingOfferText, type Offers, offers } from './listings/offers.ts'
export { type StoredFilters, storedFilters } from './listings/stored-filters.ts'
export {
  type AvailabilityChannelManager,
  type AvailabilityWatcher,
  applyListingAvailability,
  availabilityChannelManager,
} from './live/availability-channel-manager.ts'
export { registerAdvisorsServices } from './register.ts'
