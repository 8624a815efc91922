/**
 * Advisors: finding them, following whether they can be reached, and their cards. A screen that uses the services below
 * first says `services.load(registerAdvisorsServices)`.
 *
 * A list of advisors is drawn like this:
 *
 *     const reporter = useController(listingCarouselController, { page: 1, pageSize: 20, source })
 *     const actions = useCardActions(reporter, { source, chatSource: 'categoryListings', describe, toggleFavorite, … })
 *     <AdvisorListingCard listing={listing} actions={actions} offerTitle={offerTitle} … />
 *
 * and its controller keeps the advisors in `AdvisorRows`, which loads them page by page and follows them:
 *
 *     const advisors = this.lifetime.own(new AdvisorRows(services, {
 *       fetchPage: (pageNumber, limit) => listings.searchListings({ pageNumber, limit, filter }),
 *       onChange: () => this.add({ type: 'advisorsChanged' }),
 *       onMissed: () => this.add({ type: 'reload' }),
 *     }))
 *     reload: async (_, emit) => {
 *       if (await advisors.reload()) emit.with({ listings: advisors.listings, hasMore: advisors.hasMore })
 *     },
 *     advisorsChanged: (_, emit) => emit.with({ listings: advisors.listings }),
 */
export { OfferBannerCard } from './banners/offer-banner-card.tsx'
export { WaivedFeeBanner } from './banners/waived-fee-banner.tsx'
export { WithBanners } from './banners/with-banners.tsx'
export { AdvisorAvatar } from './cards/advisor-avatar.tsx'
export { AdvisorCardPlaceholder } from './cards/advisor-card-placeholder.tsx'
export { AdvisorListingCard } from './cards/advisor-listing-card.tsx'
export { AvailabilityActionButton } from './cards/availability-action-button.tsx'
export { topicRowNames } from './cards/card-reports.ts'
export { capitaliseName, countText, decimalText, priceOf, shortPriceText } from './cards/card-texts.ts'
export { CompactAdvisorCard } from './cards/compact-advisor-card.tsx'
export { conversationFor, startConversation } from './cards/conversations.ts'
export { listingCarouselController } from './cards/listing-carousel-controller.ts'
export { SeeAllTile } from './cards/see-all-tile.tsx'
export { StatusDot } from './cards/status-dot.tsx'
export { useCardActions } from './cards/use-card-actions.ts'
export { topicPictures } from './explore/topic-pictures.ts'
export { AdvisorRows } from './listings/advisor-rows.ts'
export { type Campaigns, campaigns } from './listings/campaigns.ts'
export { type Favorites, favorites } from './listings/favorites.ts'
export { type Listings, listings } from './listings/listings.ts'
export { type StoredFilters, storedFilters } from './listings/stored-filters.ts'
export {
  type AvailabilityChannelManager,
  applyListingAvailability,
  availabilityChannelManager,
} from './live/availability-channel-manager.ts'
export { type LiveListingController, liveListingController } from './live/live-listing-controller.ts'
export { registerAdvisorsServices } from './register.ts'
export { AdvisorSummaryHeader } from './summary/advisor-summary-header.tsx'

/** Brings `openAdvisorSheet`, which shows a profile over the page that asks for it. */
export const loadAdvisorSheet = async () => (await import('./profile/advisor-sheet.tsx')).openAdvisorSheet
