import { useCallback } from 'react'
import coupon from '#assets/pictures/coupon.svg'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { OfferType } from '#data/models/user-offers.ts'
import { Button } from '#ui/controls/button.tsx'
import { Tabs } from '#ui/controls/tabs.tsx'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { registerRewards } from '../register.ts'
import { type MyOffersController, myOffersController, type OfferRow } from './my-offers-controller.ts'
import style from './my-offers-screen.module.css'
import { OfferCard } from './offer-card.tsx'

services.load(registerRewards)

const tabs = OfferType.members

/** The offers that were made to the customer. */
export default function MyOffersScreen() {
  const hasBackArrow = usePage('myOffers').extra?.hasBackArrowKey ?? true
  const controller = useController(myOffersController)
  const selectedTab = useScreenState(controller, ({ selectedTab }) => selectedTab)
  useReturn(() => controller.add({ type: 'reload' }))
  return (
    <TopBarPage title="My Offers" onBack={hasBackArrow ? undefined : null} hasLine={false}>
      <Tabs
        label="Offers"
        tabs={['Available', 'Past Offers']}
        selected={tabs.indexOf(selectedTab)}
        onSelect={(tab) => controller.add({ type: 'tabSelected', tab: tabs[tab]! })}
        selectsAgain
        isStill
      >
        {() => <OfferList key={selectedTab} controller={controller} />}
      </Tabs>
    </TopBarPage>
  )
}

function OfferList({ controller }: { controller: MyOffersController }) {
  const state = useScreenState(controller)
  const { selectedTab, rows, asOf, isLoading, hasFailed } = state
  const retry = { isRetrying: isLoading, onRetry: () => controller.add({ type: 'reload' }) }
  const draw = useCallback(
    ({ offer }: OfferRow) => (
      <div className={style.row}>
        <OfferCard offer={offer} type={selectedTab} now={asOf} />
      </div>
    ),
    [selectedTab, asOf],
  )
  if (!rows) return <AwaitedResultsView hasFailed={hasFailed} {...retry} />
  return (
    <List
      label={selectedTab === 'available' ? 'Available offers' : 'Past offers'}
      className={style.list}
      rows={rows}
      rowKey={placeOf}
      header={
        hasFailed && (
          <div className={style.failure}>
            <RetryLine message="Your offers couldn’t be loaded again." {...retry} />
          </div>
        )
      }
      empty={<NoOffers />}
      more={
        state.hasMore
          ? {
              load: () => controller.add({ type: 'loadMore' }),
              isLoading: state.isLoadingMore,
              hasFailed: state.hasMoreFailed,
            }
          : undefined
      }
    >
      {draw}
    </List>
  )
}

function NoOffers() {
  const navigation = useNavigation()
  return (
    <EmptyResultsView image={coupon} title="Check back again soon for special offers available to you!">
      <Button isWide onClick={() => void navigation.pushNamedRoute('advisorsListBottomNav')}>
        Explore Advisors
      </Button>
    </EmptyResultsView>
  )
}

const placeOf = ({ place }: OfferRow) => place
