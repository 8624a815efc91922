import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import noResults from '#assets/pictures/no-results.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage } from '#core/navigation/index.ts'
import { NoConnectionError, RequestTimeoutError } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { ChatSource, webTrackOf } from '#data/models/chat-source.ts'
import type { Listing } from '#data/models/listing.ts'
import { showNoInternetDialog } from '#ui/dialogs/index.ts'
import { EmptyResultsView, FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { SearchActionButton } from '#ui/layout/search-action-button.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List, type ListHandle } from '#ui/lists/list.tsx'
import { WithBanners } from '../banners/with-banners.tsx'
import { AdvisorListingCard } from '../cards/advisor-listing-card.tsx'
import { countText } from '../cards/card-texts.ts'
import { listingCarouselController } from '../cards/listing-carousel-controller.ts'
import { useCardActions } from '../cards/use-card-actions.ts'
import { registerAdvisorsServices } from '../register.ts'
import { readAdvisorListArgs } from './advisor-list-args.ts'
import { advisorListController } from './advisor-list-controller.ts'
import { AdvisorListHeader } from './advisor-list-header.tsx'
import style from './advisor-list-screen.module.css'
import { registerAdvisorList } from './register.ts'
import { useListSurroundings } from './use-list-surroundings.ts'

services.load(registerAdvisorsServices)
services.load(registerAdvisorList)

const source = 'advisor_list'
const banners = ['offer', 'sessionFee'] as const

export default function AdvisorListScreen() {
  const navigation = useNavigation()
  const page = usePage('advisorsListBottomNav')
  const [list] = useState(() => readAdvisorListArgs(page.query, page.extra))
  const { keyword, campaignGuid } = list
  const chatSource = keyword ? 'searchListings' : 'categoryListings'
  const controller = useController(advisorListController, list)
  const reporter = useController(listingCarouselController, { page: 1, pageSize: 20, source })
  const state = useScreenState(controller)
  const { title, listAdvisors, loading, hasFailed, discounts, offerTitle, isLogged, filterParams } = state

  useListSurroundings(controller)
  const rows = useRef<ListHandle>(null)
  // Another order or filter makes another list.
  useLayoutEffect(() => {
    if (loading) void rows.current?.scrollTo(0, 0)
    else reporter.add({ type: 'resetImpressions' })
  }, [reporter, loading])

  const retry = () => controller.add({ type: 'reload' })
  useReactions(controller, ({ onError }) => {
    const error = onError?.take()
    if (error instanceof NoConnectionError || error instanceof RequestTimeoutError)
      void showNoInternetDialog(page, { confirmText: 'Try Again' }).then((answer) => answer && retry())
  })

  useBackHandler(() => {
    navigation.navigateToRoute('home')
    return false
  }, !!discounts)

  const actions = useCardActions(reporter, {
    source,
    chatSource,
    video: { screen: keyword ? 'search_results' : source },
    sortedBy: filterParams?.sortedBy,
    describe: (listing) => {
      const position = controller.state.listAdvisors.findIndex(({ id }) => id === listing.id)
      const { currentPage, filterParams } = controller.state
      return {
        listing,
        position,
        source: list.title,
        currentPage,
        categoryId: 0,
        impressionKey: String(position),
        filterParams,
      }
    },
    profile: {
      keySortedBy: filterParams?.sortedBy ?? undefined,
      keyCampaignGuid: campaignGuid ?? undefined,
      keyCallWebtrackId: '',
      keyChatWebtrackId: webTrackOf(ChatSource.of(chatSource), phone.name),
    },
    toggleFavorite: ({ id }) => controller.add({ type: 'toggleFavorite', listingId: id }),
    isLoading: loading,
    onReturn: () => {
      if (!keyword && !campaignGuid) controller.add({ type: 'reload' })
    },
  })

  const drawCard = useCallback(
    (listing: Listing) => (
      <div className={style.row}>
        <AdvisorListingCard
          listing={listing}
          actions={actions}
          offerTitle={offerTitle}
          showLikeButton={isLogged}
          promotion={discounts}
        />
      </div>
    ),
    [actions, offerTitle, isLogged, discounts],
  )

  const search = () => {
    controller.add({ type: 'searchClicked' })
    void navigation.pushNamedRoute('categorySearch', { params: { searchTopicIdKey: String(list.topicId) } })
  }

  return (
    <TopBarPage
      title={title}
      isCentered
      onBack={() => void navigation.back(() => navigation.navigateToRoute('topics'))}
      actions={<SearchActionButton onClick={search} />}
    >
      <WithBanners kinds={banners}>
        <LoadingOverlay isLoading={loading}>
          <List
            ref={rows}
            label={title}
            className={style.list}
            rows={hasFailed ? [] : listAdvisors}
            rowKey={idOf}
            rowHeight={rowHeight}
            header={<AdvisorListHeader list={list} />}
            empty={
              hasFailed ? (
                <FailedResultsView onRetry={retry} />
              ) : (
                !loading && (
                  <EmptyResultsView
                    image={noResults}
                    title="No Advisors Found"
                    message={'Please try different keywords to find\nadvisors matching your criteria'}
                  />
                )
              )
            }
            footer={
              !keyword &&
              !loading &&
              !hasFailed &&
              listAdvisors.length > 0 && (
                <p className={style.shown}>
                  Showing 1-{countText(listAdvisors.length)}
                  {!discounts && ` Of ${countText(state.advisorsCount)}`}
                </p>
              )
            }
            more={
              state.showMoreAdvisorButton && !loading && !hasFailed
                ? {
                    load: () => controller.add({ type: 'loadMore' }),
                    isLoading: state.paginationLoading,
                    hasFailed: state.hasPaginationFailed,
                    button: 'Show More Advisors',
                  }
                : undefined
            }
          >
            {drawCard}
          </List>
        </LoadingOverlay>
      </WithBanners>
    </TopBarPage>
  )
}

const idOf = ({ id }: Listing) => id
/** A card, and the room between two. */
const rowHeight = 232 + 12
