import explorePicture from '#assets/pictures/explore-advisors.svg?no-inline'
import picture from '#assets/pictures/favorites.svg?no-inline'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation } from '#core/navigation/index.ts'
import { useIsOffline } from '#core/network/index.ts'
import type { Listing } from '#data/models/listing.ts'
import { CompactAdvisorCard, listingCarouselController, SeeAllTile, useCardActions } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ShimmerLoading } from '#ui/motion/shimmer-loading.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { readAhead } from '#ui/read-ahead.ts'
import { AdvisorRow, FailedRow, RowHeader } from './advisor-row.tsx'
import style from './favorites-row.module.css'
import { rowLength } from './home-row.ts'
import { useHome } from './use-home.ts'

readAhead(picture)

const title = 'My Favorite Advisors'
const source = 'my_favorite_advisors_carousel'

/** The advisors whom the customer knows, or the ways to find some. It takes the same room in each case. */
export function FavoritesRow() {
  const home = useHome()
  const { listings, hasFailed, offerTitle } = useScreenState(home, ({ favorites }) => favorites)
  const isVisitor = useScreenState(home, ({ isVisitor }) => isVisitor)
  const isOffline = useIsOffline()

  const content = () => {
    if (!isVisitor && hasFailed) return <FailedRow onRetry={() => home.add({ type: 'retryFavorites' })} />
    if (!isVisitor && !listings) return <Placeholders />
    if (!isVisitor && listings?.length) return <Favorites listings={listings} offerTitle={offerTitle} />
    return !isOffline && <NoFavorites />
  }
  return (
    <div className={style.favorites}>
      <div className={style.header} data-hidden={isOffline}>
        <RowHeader title={title} />
      </div>
      {content()}
    </div>
  )
}

const Placeholders = () => (
  <ShimmerLoading isLoading>
    <div className={style.placeholders}>
      <span />
      <span />
    </div>
  </ShimmerLoading>
)

function Favorites({ listings, offerTitle }: { listings: readonly Listing[]; offerTitle: string }) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  const reporter = useController(listingCarouselController, { page: 0, pageSize: 5, source: 'homepage' })
  const actions = useCardActions(reporter, {
    source,
    chatSource: 'favorites',
    video: { screen: 'homepage', source },
    describe: (listing) => {
      const position = listings.findIndex(({ id }) => id === listing.id)
      return { listing, position, source, categoryId: 0, impressionKey: String(listing.id) }
    },
    toggleFavorite: ({ id }) => home.add({ type: 'toggleFavorite', listingId: id, isFavorite: false }),
  })
  const isFull = listings.length >= rowLength
  const seeAll = () => {
    if (isFull) navigation.navigateToRoute('favorite')
    else void navigation.pushNamedRoute('topics')
  }
  return (
    <AdvisorRow name="My Favorite" label={title} count={listings.length}>
      {listings.map((listing) => (
        <CompactAdvisorCard key={listing.id} listing={listing} actions={actions} offerTitle={offerTitle} />
      ))}
      <SeeAllTile
        picture={explorePicture}
        label={isFull ? 'See All' : 'Explore\nAdvisors'}
        onTap={() => whenOnline(seeAll)}
      />
    </AdvisorRow>
  )
}

function NoFavorites() {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  const explore = () => {
    home.add({ type: 'exploreCategoriesTapped' })
    void navigation.pushNamedRoute('topics')
  }
  const match = () => {
    home.add({ type: 'bestMatchTapped' })
    void navigation.pushNamedRoute('bestMatch')
  }
  return (
    <div className={style.none}>
      <img src={picture} alt="" />
      <p>No favorite advisors yet? Let's find some for you.</p>
      <div className={style.ways}>
        <Button kind="outlined" onClick={() => whenOnline(explore)}>
          Explore categories
        </Button>
        <Button onClick={() => whenOnline(match)}>Get Matched</Button>
      </div>
    </div>
  )
}
