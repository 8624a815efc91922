import type { Analytics } from '#core/analytics/index.ts'
import { OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import { type AdvisorDetailAnalytics, videoAnalyticsProperties } from '#data/video-analytics.ts'
import type { Listings } from '../listings/listings.ts'
import { cardProperties, filterProperties, type ListingCardContext, type ListingPageQuery } from './card-reports.ts'

type ListingCarouselEvent =
  | { type: 'impression'; card: ListingCardContext }
  | { type: 'cardOpened'; card: ListingCardContext }
  | { type: 'nowTapped'; kind: ConversationType; card: ListingCardContext }
  | { type: 'arrangeTapped'; kind: ConversationType; card: ListingCardContext }
  | { type: 'featuredClick'; listingId: number; categoryId: number }
  | { type: 'playVideo'; screen: string; listing: Listing; source?: string | null }
  | { type: 'resetImpressions' }

interface AdvisorCardsState {
  readonly navigateToVideoPlayer: OneShot<AdvisorDetailAnalytics> | null
}

/** Reports what customers see of the cards on a screen, and what they tap. */
export class ListingCarouselController extends ScreenController<ListingCarouselEvent, AdvisorCardsState> {
  /** Each card counts as seen once. */
  readonly #seen = new Set<string>()

  constructor(analytics: Analytics, listings: Listings, platform: PlatformName, list: ListingPageQuery) {
    super({ navigateToVideoPlayer: null })
    this.handle({
      impression: ({ card }) => {
        if (this.#seen.has(card.impressionKey)) return
        this.#seen.add(card.impressionKey)
        analytics.trackEvent('Advisor Listing Viewed', impressionProperties(card, list))
      },
      resetImpressions: () => this.#seen.clear(),
      cardOpened: ({ card }) => analytics.trackEvent('Advisor Listing Clicked', cardProperties(card, list)),
      nowTapped: ({ kind, card }) => {
        analytics.trackEvent(`${names[kind]} Now Button Clicked`, cardProperties(card, list))
      },
      arrangeTapped: ({ kind, card }) => {
        const properties = { ...cardProperties(card, list), [`availability_${kind}`]: 'arrange' }
        analytics.trackEvent(`Arrange ${names[kind]} Button Clicked`, properties)
      },
      featuredClick: ({ listingId, categoryId }) => {
        // Nobody waits for it, and nothing on the screen depends on it.
        listings.reportFeaturedClick(listingId, categoryId).catch(() => {})
      },
      playVideo: ({ screen, source, listing }, emit) => {
        const video = {
          screen,
          source,
          listingId: listing.id,
          advisorId: listing.advisor?.id ?? 0,
          videoUrl: listing.introVideo,
        }
        analytics.trackEvent('Play Video CTA Clicked', videoAnalyticsProperties(video, platform))
        emit({ navigateToVideoPlayer: new OneShot(video) })
      },
    })
  }
}

const names = { chat: 'Chat', call: 'Call' }

function impressionProperties(card: ListingCardContext, list: ListingPageQuery) {
  const properties = cardProperties(card, list)
  if (card.filterParams === undefined) return { ...properties, randomization_type: 'randomization_type_none' }
  if (card.filterParams === null) return properties
  const { source, ...others } = properties
  return { ...others, ...filterProperties(card.filterParams), filter_category: card.source }
}

export const listingCarouselController = new Token<ListingCarouselController, [list: ListingPageQuery]>(
  'ListingCarouselController',
)
