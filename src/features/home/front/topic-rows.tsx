import { useSyncExternalStore } from 'react'
import discountsPicture from '#assets/pictures/discounts.svg?no-inline'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation } from '#core/navigation/index.ts'
import { useNetwork } from '#core/network/index.ts'
import {
  AdvisorListingCard,
  listingCarouselController,
  SeeAllTile,
  topicPictures,
  useCardActions,
} from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { useWhenOnline } from '#ui/notices/index.ts'
import { AdvisorRow, FailedRow, RowHeader, RowPlaceholder } from './advisor-row.tsx'
import type { TopicRow as Row } from './home-state.ts'
import style from './topic-rows.module.css'
import { useHome } from './use-home.ts'

const source = 'home_category_advisors_carousel'

/** By which reports know a topic's videos. */
const videoSources: Readonly<Record<number, string>> = {
  195: 'psychic_readings_carousel',
  588: 'tarot_reader_carousel',
  635: 'love_&_relationships_carousel',
  636: 'life_question_carousel',
}

/** A row of advisors for each topic. Those that are still loading come below the others, so that nothing moves away. */
export function TopicRows() {
  const navigation = useNavigation()
  const home = useHome()
  const rows = useScreenState(home, ({ rows }) => rows)
  const network = useNetwork()
  const isOffline = useSyncExternalStore(network.listen, () => network.isOffline)
  const isLoading = ({ listings, hasFailed }: Row) => !listings && !hasFailed
  const firstLoading = rows.findIndex(isLoading)
  const known = firstLoading < 0 ? rows : rows.slice(0, firstLoading)
  const shown = known.filter(({ listings, hasFailed }) => hasFailed || listings?.length)

  if (isOffline) return [1, 2, 3].map((place) => <RowPlaceholder key={place} />)
  if (rows.length === known.length && shown.length === 0) {
    return (
      <div className={style.nobody}>
        <p>No advisor is free in these topics right now.</p>
        <Button kind="outlined" onClick={() => navigation.navigateToRoute('topics')}>
          Explore Advisors
        </Button>
      </div>
    )
  }
  return (
    <>
      {shown.map((row) => (
        <TopicRow key={row.topic.id} row={row} />
      ))}
      {rows.slice(known.length, known.length + 3).map(({ topic }) => (
        <RowPlaceholder key={topic.id} />
      ))}
    </>
  )
}

function TopicRow({ row: { topic, listings, discounts, offerTitle } }: { row: Row }) {
  const navigation = useNavigation()
  const whenOnline = useWhenOnline()
  const home = useHome()
  const isVisitor = useScreenState(home, ({ isVisitor }) => isVisitor)
  const sortedBy = useScreenState(home, ({ sortedBy }) => sortedBy)
  const reporter = useController(listingCarouselController, undefined, { page: 0, pageSize: 5, source: 'homepage' })
  const picture = discounts ? discountsPicture : topicPictures[topic.id]

  const actions = useCardActions(reporter, {
    source,
    chatSource: 'categoryListings',
    video: { screen: 'homepage', source: videoSources[topic.id] },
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
    home.add({ type: 'categoryTapped', title: topic.title })
    const extra = discounts
      ? {
          advisorListScreenTopicTitleKey: discounts.longTitle,
          advisorListScreenDiscountKey: true,
          campaignGuidKey: discounts.campaignGuid,
        }
      : { advisorListScreenTopicIdKey: topic.id, advisorListScreenTopicTitleKey: topic.title }
    void navigation.pushNamedRoute('advisorsListBottomNav', { extra })
  }
  return (
    <div>
      <RowHeader picture={picture} title={topic.title} />
      {listings ? (
        <AdvisorRow name={topic.title} label={topic.title} count={listings.length + 1}>
          {listings.map((listing) => (
            <AdvisorListingCard
              key={listing.id}
              listing={listing}
              actions={actions}
              offerTitle={offerTitle}
              showLikeButton={!isVisitor}
              promotion={discounts}
              isInCarousel
            />
          ))}
          <SeeAllTile picture={picture} label="See All" onTap={() => whenOnline(seeAll)} />
        </AdvisorRow>
      ) : (
        <FailedRow onRetry={() => home.add({ type: 'retryRow', topicId: topic.id })} />
      )}
    </div>
  )
}
