import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useIsInSight, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Data, Listing } from '#data/models/listing.ts'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { scrollTo } from '#ui/motion/scroll-to.ts'
import { useReconnection, useWhenOnline } from '#ui/notices/index.ts'
import { OfferBannerCard } from '../banners/offer-banner-card.tsx'
import { offerBannerController } from '../banners/offer-banner-controller.ts'
import { useSettled, WithBanners } from '../banners/with-banners.tsx'
import { startConversation } from '../cards/conversations.ts'
import { useIntroVideo } from '../cards/use-intro-video.ts'
import type { AdvisorDetailController, LoadProfile } from './advisor-detail-controller.ts'
import style from './advisor-detail-page.module.css'
import type { ListingReviewsController } from './listing-reviews-controller.ts'
import { PriceActionBar } from './price-action-bar.tsx'
import { ProfileAttributes, ProfilePitch } from './profile-attributes.tsx'
import { ProfileHeaderCard } from './profile-header-card.tsx'
import { HighlightedReviewSection, ProfileTexts, RatingsBlock } from './profile-texts.tsx'

interface Props {
  listing: Listing
  /** How the profile is loaded, at first and whenever the app comes back. */
  load: LoadProfile
  detail: AdvisorDetailController
  reviews: ListingReviewsController
  /** Shows the profile in a sheet, which this closes. */
  onClose?(): void
  opensAtReviews?: boolean
}

const source = 'Advisor Detail Page'
const banner = ['offer'] as const
const noBanner = [] as const

/** All about one advisor, and the ways to talk with them. */
export function AdvisorDetailPage({ listing, load, detail, reviews, onClose, opensAtReviews = false }: Props) {
  const navigation = useNavigation()
  const page = usePage()
  // It asks for the offer while the profile loads.
  useController(offerBannerController)
  const { profile, isLoaded, hasFailed, offerTitle, isAuthenticated, callWebtrackId, chatWebtrackId } =
    useScreenState(detail)
  const scroller = useRef<HTMLDivElement>(null)
  const highlight = useRef<HTMLDivElement>(null)
  const ratings = useRef<HTMLDivElement>(null)
  const isSheet = !!onClose
  const whenOnline = useWhenOnline()

  useEffect(
    () => phone.lifeCycle.listen((state) => detail.add(state === 'resumed' ? load : { type: 'stopWatching' })),
    [detail, load],
  )
  const isInSight = useIsInSight()
  const greet = useEffectEvent(async () => {
    if (isLoaded && (await services.get(storedUser).hasStoredUser()) !== isAuthenticated) detail.add(load)
  })
  useEffect(() => {
    // What happens on a page above changes nothing here, unless a visitor has signed in there.
    if (isInSight) void greet()
  }, [isInSight])
  useReconnection(() => {
    detail.add(load)
    const { failedPage } = reviews.state
    if (failedPage !== null) reviews.add({ type: 'goToPage', page: failedPage })
  })
  useIntroVideo(detail)
  const isReady = useOpeningAtReviews(opensAtReviews, isLoaded, () => highlight.current ?? ratings.current)

  /** The customer has asked for them before they were there. */
  const areReviewsAwaited = useRef(false)
  const showReviews = (duration: number) => {
    const target = ratings.current
    const element = scroller.current!
    areReviewsAwaited.current = !target
    if (!target) return
    const margin = Number.parseFloat(getComputedStyle(target).scrollMarginTop)
    const top = () =>
      element.scrollTop + target.getBoundingClientRect().top - element.getBoundingClientRect().top - margin
    void scrollTo(element, { top }, duration)
    // What was pressed for them scrolls out of sight.
    target.querySelector('h2')?.focus({ preventScroll: true })
  }
  const onReviews = (reviews: HTMLDivElement | null) => {
    ratings.current = reviews
    if (reviews && areReviewsAwaited.current) showReviews(800)
  }

  const converse = (listing: Listing, kind: ConversationType) => {
    const webtrackId = kind === 'chat' ? chatWebtrackId : callWebtrackId
    const onDone = () => {
      if (!page.isOpen) return
      const { categoryId, offerText } = load
      detail.add({ type: 'load', categoryId, offerText })
    }
    const next = startConversation(navigation, { listing, kind, source, webtrackId, onDone })
    if (next === 'arrange') detail.add({ type: 'arrangeClicked', kind })
    else if (next) detail.add({ type: 'conversationNowClicked', isChat: kind === 'chat' })
  }

  const takesPart = !isSheet && !!profile?.advisor?.optedIntoOffers
  const current = profile && withProfile(listing, profile)
  const bar = current && (
    <PriceActionBar
      listing={current}
      offerTitle={offerTitle}
      onConverse={(kind) => whenOnline(() => converse(current, kind))}
    />
  )
  return (
    <div className={style.page} data-sheet={isSheet}>
      <LoadingOverlay isLoading={!isReady && !hasFailed}>
        <div ref={scroller} className={style.scroller}>
          {profile && (
            <WithBanners kinds={takesPart ? banner : noBanner}>
              <ProfileBanner isWanted={takesPart} />
              <ProfileHeaderCard
                profile={profile}
                isLoaded={isLoaded}
                showLikeButton={isAuthenticated}
                onFavoriteToggle={() => whenOnline(() => detail.add({ type: 'toggleFavorite' }))}
                onReviewCountTap={() => showReviews(800)}
                onPlayIntroVideo={() => detail.add({ type: 'playVideo' })}
              />
              {!isSheet && <div className={style.pinned}>{bar}</div>}
              <ProfilePitch profile={profile} />
              {isLoaded && (
                <>
                  <ProfileAttributes profile={profile} />
                  <ProfileTexts profile={profile} onLearnMore={() => detail.add({ type: 'learnMoreClicked' })} />
                  <HighlightedReviewSection
                    ref={highlight}
                    review={profile.highlightedReviews?.[0]}
                    onExpand={() => detail.add({ type: 'sectionExpanded' })}
                  />
                  <RatingsBlock ref={onReviews} profile={profile} reviews={reviews} onPage={() => showReviews(1000)} />
                </>
              )}
            </WithBanners>
          )}
          {!isLoaded && (isReady || hasFailed) && (
            <div className={style.rest}>
              <AwaitedResultsView hasFailed={hasFailed} onRetry={() => detail.add(load)} />
            </div>
          )}
        </div>
      </LoadingOverlay>
      {isSheet && bar}
      {onClose && <CloseButton className={style.close} onClick={onClose} />}
    </div>
  )
}

/** Neither comes nor goes above what can be tapped. */
const ProfileBanner = ({ isWanted }: { isWanted: boolean }) => useSettled(isWanted || null) && <OfferBannerCard />

/** The listing as it is by now, for the screens that follow. */
const withProfile = (listing: Listing, profile: Data) => {
  const { pricePerMinute, offer, advisor, isFavorite, availability } = profile
  const { status } = profile.toAdvisorListing()
  return listing.with({ pricePerMinute, offer, advisor, isFavorite, availability, status })
}

/** Opens the page at its reviews, once what stands above them has had the time to take its room. */
function useOpeningAtReviews(isWanted: boolean, isLoaded: boolean, findTarget: () => HTMLElement | null) {
  const [isReady, setReady] = useState(!isWanted)
  const open = useEffectEvent(() => {
    findTarget()?.scrollIntoView()
    setReady(true)
  })
  useEffect(() => {
    if (isReady || !isLoaded) return
    const timer = setTimeout(() => open(), 2000)
    return () => clearTimeout(timer)
  }, [isReady, isLoaded])
  return isReady
}
