import { useCallback } from 'react'
import noFavorites from '#assets/pictures/no-favorites.svg'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { useIsOffline } from '#core/network/index.ts'
import type { Listing } from '#data/models/listing.ts'
import { Button } from '#ui/controls/button.tsx'
import { EmptyResultsView, FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { SearchActionButton } from '#ui/layout/search-action-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { ShimmerLoading } from '#ui/motion/shimmer-loading.tsx'
import { useNetworkNotices, useReconnection } from '#ui/notices/index.ts'
import { OfferBannerCard } from '../banners/offer-banner-card.tsx'
import { WithBanners } from '../banners/with-banners.tsx'
import { AdvisorCardPlaceholder } from '../cards/advisor-card-placeholder.tsx'
import { AdvisorListingCard } from '../cards/advisor-listing-card.tsx'
import { listingCarouselController } from '../cards/listing-carousel-controller.ts'
import { useCardActions } from '../cards/use-card-actions.ts'
import { registerAdvisorsServices } from '../register.ts'
import style from './favorite-advisors-screen.module.css'
import { favoritesController } from './favorites-controller.ts'
import { FavoritesOrder } from './favorites-order.tsx'
import { registerFavorites } from './register.ts'

services.load(registerAdvisorsServices)
services.load(registerFavorites)

const source = 'my_favorite_advisors_list'
const banners = ['offer'] as const

/** The tab with the customer's favorite advisors. */
export default function FavoriteAdvisorsScreen() {
  const navigation = useNavigation()
  const controller = useController(favoritesController)
  useNetworkNotices()
  useReconnection(() => controller.add({ type: 'load' }))
  // A visitor, who has no favorites, may have signed in meanwhile.
  useReturn(() => {
    if (controller.state.advisors.length === 0) controller.add({ type: 'load' })
  })

  const search = () => {
    controller.add({ type: 'searchClicked' })
    navigation.navigateToRoute('favoriteSearch')
  }
  return (
    <TopBarPage title="My Favorite Advisors" onBack={null} actions={<SearchActionButton onClick={search} />}>
      <WithBanners kinds={banners}>
        <FavoritesBody />
      </WithBanners>
    </TopBarPage>
  )
}

function FavoritesBody() {
  const navigation = useNavigation()
  const controller = useController(favoritesController)
  const { isLoading, hasError, advisors } = useScreenState(controller)
  const isOffline = useIsOffline()

  if (isOffline) {
    return (
      <ShimmerLoading isLoading>
        <div className={style.placeholders}>
          <div className={style.bar} />
          <AdvisorCardPlaceholder />
          <AdvisorCardPlaceholder />
        </div>
      </ShimmerLoading>
    )
  }
  if (isLoading) return <LoadingResultsView />
  if (hasError) return <FailedResultsView onRetry={() => controller.add({ type: 'load' })} />
  if (advisors.length > 0) return <FavoriteAdvisorsList />

  const explore = () => {
    controller.add({ type: 'exploreAdvisorsClicked' })
    void navigation.pushNamedRoute('topics')
  }
  return (
    <EmptyResultsView
      image={noFavorites}
      title="No Favorites yet!"
      message="Heart your advisors to add to your favorites"
    >
      <Button isWide onClick={explore}>
        Explore Advisors
      </Button>
    </EmptyResultsView>
  )
}

function FavoriteAdvisorsList() {
  const controller = useController(favoritesController)
  const reporter = useController(listingCarouselController, { page: 1, pageSize: 20, source })
  const { advisors, offerTitle, hasMoreAdvisorsToLoad, isFetchingMore, hasFetchingMoreFailed } =
    useScreenState(controller)

  const actions = useCardActions(reporter, {
    source,
    chatSource: 'favorites',
    describe: (listing) => {
      const position = controller.state.advisors.findIndex(({ id }) => id === listing.id)
      return { listing, position, categoryId: 0, impressionKey: String(position) }
    },
    seenFrom: 0,
    toggleFavorite: ({ id }) => controller.add({ type: 'toggleFavorite', listingId: id }),
  })
  const drawCard = useCallback(
    (listing: Listing) => (
      <div className={style.row}>
        <AdvisorListingCard listing={listing} actions={actions} offerTitle={offerTitle} showLikeButton />
      </div>
    ),
    [actions, offerTitle],
  )

  return (
    <List
      label="My Favorite Advisors"
      className={style.list}
      rows={advisors}
      rowKey={idOf}
      rowHeight={rowHeight}
      header={
        <>
          <OfferBannerCard />
          <FavoritesOrder />
        </>
      }
      more={
        hasMoreAdvisorsToLoad
          ? {
              load: () => controller.add({ type: 'loadMore' }),
              isLoading: isFetchingMore,
              hasFailed: hasFetchingMoreFailed,
              button: 'Show More Advisors',
            }
          : undefined
      }
    >
      {drawCard}
    </List>
  )
}

const idOf = ({ id }: Listing) => id
/** A card, and the room between two. */
const rowHeight = 232 + 12
