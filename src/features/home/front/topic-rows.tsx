import { useDeferredValue } from 'react'
import discountsPicture from '#assets/pictures/discounts.svg?no-inline'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation } from '#core/navigation/index.ts'
import { useIsOffline } from '#core/network/index.ts'
import {
  AdvisorCardPlaceholder,
  AdvisorListingCard,
  listingCarouselController,
  SeeAllTile,
  topicPictures,
  topicRowNames,
  useCardActions,
} from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { AdvisorRow, EmptyRow, FailedRow, RowHeader, RowPlaceholder } from './advisor-row.tsx'
import type { TopicRow as Row } from './home-state.ts'
import style from './topic-rows.module.css'
import { hasKeptPlace, useHome } from './use-home.ts'

const source = 'home_category_advisors_carousel'

const mostPlaceholders = 3
/** Phones show no more of the first row before home is scrolled, and little of those below it. */
const cardsInSight = 2

const isLoading = ({ listings, hasFailed }: Row) => !listings && !hasFailed

/** A row of advisors for each topic. One that takes longer than those below it holds up none of them, and has its place. */
export function TopicRows() {
  const navigation = useNavigation()
  const home = useHome()
  const rows = useScreenState(home, ({ rows }) => rows)
  const isOffline = useIsOffline()
  const lastKnown = rows.findLastIndex((row) => !isLoading(row))
  const shown = rows.filter((row, place) => (isLoading(row) ? place <= lastKnown + mostPlaceholders : row.hasPlace))

  // As many as there were rows: with fewer, an outage would take home away from where the customer has scrolled.
  const places = shown.length ? shown.map(({ topic }) => topic.id) : [1, 2, 3]
  if (isOffline) return places.map((place) => <RowPlaceholder key={place} />)
  if (shown.length === 0) {
    return (
      <div className={style.nobody}>
        <p>No advisor is free in these topics right now.</p>
        <Button kind="outlined" onClick={() => void navigation.pushNamedRoute('topics')}>
          Explore Advisors
        </Button>
      </div>
    )
  }
  return shown.map((row, place) =>
    isLoading(row) ? (
      <RowPlaceholder key={row.topic.id} />
    ) : (
      <TopicRow key={row.topic.id} row={row} isFirst={place === 0} />
    ),
  )
}

function TopicRow({ row, isFirst }: { row: Row; isFirst: boolean }) {
  const { topic, name, listings, discounts, offerTitle } = row
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  const isVisitor = useScreenState(home, ({ isVisitor }) => isVisitor)
  const sortedBy = useScreenState(home, ({ sortedBy }) => sortedBy)
  const reporter = useController(listingCarouselController, { page: 0, pageSize: 5, source: 'homepage' })
  const picture = discounts ? discountsPicture : topicPictures[topic.id]
  // The other cards follow once those in sight are there.
  const isWhole = useDeferredValue(true, hasKeptPlace('home') || hasKeptPlace(topic.title))

  const actions = useCardActions(reporter, {
    source,
    chatSource: 'categoryListings',
    video: { screen: 'homepage', source: topicRowNames[topic.id] },
    sortedBy,
    describe: (listing) => {
      const position = listings?.findIndex(({ id }) => id === listing.id) ?? 0
      return { listing, position, categoryId: topic.id, impressionKey: `${listing.id}-${topic.id}` }
    },
    profile: { keySortedBy: sortedBy ?? undefined, keyCampaignGuid: discounts?.campaignGuid },
    toggleFavorite: ({ id, isFavorite }) =>
      home.add({ type: 'toggleFavorite', listingId: id, isFavorite: !isFavorite }),
  })

  const seeAll = () => {
    home.add({ type: 'categoryTapped', name })
    const extra = discounts
      ? {
          advisorListScreenTopicTitleKey: discounts.longTitle,
          advisorListScreenDiscountKey: true,
          campaignGuidKey: discounts.campaignGuid,
        }
      : { advisorListScreenTopicIdKey: topic.id, advisorListScreenTopicTitleKey: name }
    void navigation.pushNamedRoute('advisorsListBottomNav', { extra })
  }
  return (
    <div className={style.row}>
      <RowHeader picture={picture} title={topic.title} />
      {!listings ? (
        <FailedRow onRetry={() => home.add({ type: 'retryRow', topicId: topic.id })} />
      ) : listings.length === 0 ? (
        <EmptyRow />
      ) : (
        <AdvisorRow name={topic.title} label={topic.title} count={listings.length}>
          {listings.map((listing, place) =>
            isWhole || (isFirst && place < cardsInSight) ? (
              <AdvisorListingCard
                key={listing.id}
                listing={listing}
                actions={actions}
                offerTitle={offerTitle}
                showLikeButton={!isVisitor}
                promotion={discounts}
                isInCarousel
              />
            ) : (
              <AdvisorCardPlaceholder key={listing.id} />
            ),
          )}
          <SeeAllTile picture={picture} label="See All" onTap={() => whenOnline(seeAll)} />
        </AdvisorRow>
      )}
    </div>
  )
}
