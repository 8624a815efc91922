import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError, reportFault } from '#core/network/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Data, Listing } from '#data/models/listing.ts'
import { type AdvisorDetailAnalytics, videoAnalyticsProperties } from '#data/video-analytics.ts'
import type { FavoriteChange, Favorites } from '../listings/favorites.ts'
import type { Listings } from '../listings/listings.ts'
import type { AvailabilityChannelManager, AvailabilityWatcher } from '../live/availability-channel-manager.ts'
import { knownProfile } from './known-profile.ts'

interface Services {
  readonly listings: Listings
  readonly favorites: Favorites
  readonly offers: Offers
  readonly channels: AvailabilityChannelManager
  readonly user: StoredUser
  readonly analytics: Analytics
  readonly platform: PlatformName
  /** Whether the customer could pay for a conversation now. */
  hasPaymentMethods(): Promise<boolean>
}

/** Where a conversation that starts from the profile comes from, for the marketplace. */
interface WebtrackIds {
  readonly callWebtrackId?: string
  readonly chatWebtrackId?: string
}

export interface LoadProfile extends WebtrackIds {
  readonly type: 'load'
  /** Where the advisor was found on a place that they have paid for. */
  readonly categoryId?: number | null
  /** Stands in for the offer that the profile doesn't have. */
  readonly offerText?: string | null
}

export type AdvisorDetailEvent =
  | { type: 'opened' }
  | LoadProfile
  | { type: 'toggleFavorite' }
  | { type: 'favoriteChanged'; change: FavoriteChange }
  | { type: 'availabilityChanged'; change: RTAdvisorAvailability }
  | { type: 'stopWatching' }
  | { type: 'playVideo' }
  | { type: 'conversationNowClicked'; isChat: boolean }
  | { type: 'arrangeClicked'; kind: ConversationType }
  | { type: 'learnMoreClicked' }
  | { type: 'sectionExpanded' }

interface AdvisorDetailState extends WebtrackIds {
  /** Until it has been loaded, as much of it as the listing tells. Null where that is too little to begin with. */
  readonly profile: Data | null
  readonly isLoaded: boolean
  /** It couldn't be loaded. */
  readonly hasFailed: boolean
  readonly offerTitle: string
  readonly isAuthenticated: boolean
  readonly navigateToVideoPlayer: OneShot<AdvisorDetailAnalytics> | null
}

type Changes = Pick<Data, 'isFavorite'> | Pick<Data, 'availability'>

const screen = 'Advisor Detail Page'

/** One advisor's profile, which follows how the advisor comes and goes. */
export class AdvisorDetailController extends ScreenController<AdvisorDetailEvent, AdvisorDetailState> {
  readonly #watcher: AvailabilityWatcher
  /** What has changed since the newest load began: its reply may not know it yet. */
  #changes: Partial<Changes> = {}
  #lastLoad: LoadProfile

  constructor(services: Services, listing: Listing, firstLoad: LoadProfile = { type: 'load' }) {
    const { listings, favorites, offers, channels, user, analytics, platform } = services
    super({
      profile: knownProfile(listing),
      isLoaded: false,
      hasFailed: false,
      offerTitle: offers.lastOfferTitleForListing(listing),
      isAuthenticated: user.state !== null,
      callWebtrackId: firstLoad.callWebtrackId,
      chatWebtrackId: firstLoad.chatWebtrackId,
      navigateToVideoPlayer: null,
    })
    this.#lastLoad = firstLoad
    const tellView = ({ advisor, categoryName }: Data) => {
      analytics.trackEvent('Advisor Detail Viewed', {
        advisor_id: advisor?.id ?? null,
        category: categoryName,
        listing_id: listing.id,
      })
    }
    /** Whoever presses something before the profile has come has seen the advisor all the same: that is told first. */
    let isViewTold = false
    const tellPress: Analytics['trackEvent'] = (...event) => {
      const { profile, isLoaded } = this.state
      if (profile && !isLoaded && !isViewTold) {
        isViewTold = true
        tellView(profile)
      }
      analytics.trackEvent(...event)
    }
    this.#watcher = this.lifetime.own(
      channels.createWatcher(
        (change) => this.add({ type: 'availabilityChanged', change }),
        () => this.add(this.#lastLoad),
      ),
    )
    const follow = (shown: Listing) => this.#watcher.watchListingsAvailability([shown])
    this.lifetime.onClose(favorites.listen((change) => this.add({ type: 'favoriteChanged', change })))
    this.handle({
      opened: () => this.add(firstLoad),
      load: latest(async (event, emit) => {
        const { categoryId, offerText, callWebtrackId, chatWebtrackId } = event
        this.#lastLoad = event
        this.#changes = {}
        emit.with({ hasFailed: false })
        // Also where no profile comes: what is shown meanwhile can be tapped.
        follow(this.state.profile?.toAdvisorListing() ?? listing)
        try {
          const profile = await offers.loadWithFreeMinutes(listings.fetchAdvisorProfile(listing.id, categoryId))
          follow(profile.toAdvisorListing())
          const offerTitle = (await offers.offerTitleForListing(profile)) || offerText || ''
          if (!isViewTold) tellView(profile)
          isViewTold = false
          const isAuthenticated = await user.hasStoredUser()
          emit.with({
            profile: profile.with(this.#changes),
            isLoaded: true,
            offerTitle,
            isAuthenticated,
            callWebtrackId,
            chatWebtrackId,
          })
        } catch (error) {
          emit.with({ hasFailed: !this.state.isLoaded })
          reportFault(error)
        }
      }),

      toggleFavorite: async () => {
        await favorites.toggleFavoriteListing(listing.id, !this.state.profile?.isFavorite)
      },
      favoriteChanged: ({ change: { listingId, isFavorite } }, emit) => {
        if (listingId === listing.id) this.#change(emit, { isFavorite })
      },

      availabilityChanged: ({ change: { availability } }, emit) => this.#change(emit, { availability }),
      stopWatching: () => this.#watcher.stop(),

      playVideo: (_, emit) => {
        const { advisor, introVideoUrl: videoUrl } = this.state.profile!
        const video = { screen, listingId: listing.id, advisorId: advisor?.id ?? 0, videoUrl }
        tellPress('Play Video CTA Clicked', videoAnalyticsProperties(video, platform))
        emit.with({ navigateToVideoPlayer: new OneShot(video) })
      },

      conversationNowClicked: ({ isChat }) => {
        tellPress(isChat ? 'Chat Now Button Clicked' : 'Call Now Button Clicked')
      },
      arrangeClicked: async ({ kind }) => {
        const { advisor, availability } = this.state.profile!
        const name = kind === 'chat' ? 'Arrange Chat Button Clicked' : 'Arrange Call Button Clicked'
        try {
          if (!(await services.hasPaymentMethods())) return
        } catch (error) {
          // Only the report depends on it.
          if (error instanceof ApiError) return
          throw error
        }
        tellPress(name, {
          listing_id: listing.id,
          advisor_id: advisor?.id ?? null,
          availability_call: availability?.call.status ?? null,
          availability_chat: availability?.chat.status ?? null,
          availability_busy_status: name,
          [`availability_${kind}`]: 'arrange',
          source: screen,
        })
      },
      learnMoreClicked: () => tellPress('ADP - Learn More Clicked'),
      sectionExpanded: () => tellPress('ADP - Section Expanded', { section: 'Highlighted Review' }),
    })
  }

  #change(emit: Emit<AdvisorDetailState>, change: Changes) {
    this.#changes = { ...this.#changes, ...change }
    const { profile } = this.state
    if (profile) emit.with({ profile: profile.with(change) })
  }
}

export const advisorDetailController = new Token<AdvisorDetailController, [listing: Listing, firstLoad: LoadProfile]>(
  'AdvisorDetailController',
)
