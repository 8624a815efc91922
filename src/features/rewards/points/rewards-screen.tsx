import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import { useRef, useState } from 'react'
import trophy from '#assets/pictures/trophy.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { appConfig } from '#data/configuration.ts'
import { Button } from '#ui/controls/button.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { Tabs } from '#ui/controls/tabs.tsx'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { registerRewards } from '../register.ts'
import { MembershipCard } from './membership-card.tsx'
import { PointsHistory } from './points-history.tsx'
import { rewardsController } from './rewards-controller.ts'
import style from './rewards-screen.module.css'
import { RewardsTiles } from './rewards-tiles-view.tsx'
import { TierCarousel } from './tier-carousel.tsx'

services.load(registerRewards)

const earnPoints = 1

/** The customer's points and tier, how there come to be more, and what they are good for. */
export default function RewardsScreen() {
  const navigation = useNavigation()
  const controller = useController(rewardsController)
  const { found, isLoading, failure } = useScreenState(controller)
  const [tab, setTab] = useState(earnPoints)
  const top = useRef<HTMLDivElement>(null)
  const load = () => controller.add({ type: 'load' })
  const openExplainer = () => {
    const url = services.get(appConfig).links.rewardsExplainerPage
    void navigation.pushNamedRoute('webViewParent', { extra: { title: 'Vixo Rewards', url } })
  }

  useReturn(() => {
    controller.add({ type: 'checkAgain' })
    load()
  })
  useReactions(controller, ({ navigateToLearnMore }) => navigateToLearnMore?.take(openExplainer))

  const explain = () => controller.add({ type: 'rewardsExplainerTapped' })
  const retry = { isRetrying: isLoading, onRetry: load }
  return (
    <TopBarPage title="Vixo Rewards" actions={<IconButton icon={info} label="About Vixo Rewards" onClick={explain} />}>
      {found ? (
        <div ref={top} className={style.page}>
          {failure && (
            <div className={style.failure}>
              <RetryLine
                message={failure === 'offline' ? 'No Internet Connection' : 'Your points couldn’t be loaded again.'}
                {...retry}
              />
            </div>
          )}
          <MembershipCard membership={found.membership} progress={found.progress} />
          <Tabs label="Points" tabs={['History', 'Earn Points', 'My Rewards']} selected={tab} onSelect={setTab}>
            {(tab) =>
              tab === 0 ? (
                <PointsHistory controller={controller} />
              ) : (
                <RewardsTiles
                  controller={controller}
                  kind={tab === earnPoints ? 'earnPoints' : 'myRewards'}
                  // There stand the new points.
                  onRedeemed={() => top.current?.scrollTo({ top: 0 })}
                />
              )
            }
          </Tabs>
          <TierCarousel />
        </div>
      ) : failure === 'notMember' ? (
        <EmptyResultsView
          image={trophy}
          title="You’re Not in Vixo Rewards Yet"
          message="Points and tiers will show here as soon as you take part."
        >
          <Button onClick={explain}>Learn More</Button>
        </EmptyResultsView>
      ) : (
        <AwaitedResultsView hasFailed={!!failure} {...retry} />
      )}
    </TopBarPage>
  )
}
