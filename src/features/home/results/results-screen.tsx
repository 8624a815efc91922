import { useEffect, useState } from 'react'
import { useIsInSight, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import type { FilteredBy } from '#data/models/listing-filters.ts'
import { Button } from '#ui/controls/button.tsx'
import { Tabs } from '#ui/controls/tabs.tsx'
import { FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useNetworkNotices } from '#ui/notices/index.ts'
import { registerResults } from './register.ts'
import { ResultsCarousel, type ResultsProps } from './results-carousel.tsx'
import { type ResultsArgs, resultsController } from './results-controller.ts'
import style from './results-screen.module.css'

services.load(registerResults)

const conversationTypes = ['any', 'call', 'chat'] as const satisfies readonly FilteredBy[]

/** The best matches of the questionnaire that a token stands for. */
export function ResultsScreen(results: ResultsArgs) {
  const navigation = useNavigation()
  const [args] = useState(results)
  const controller = useController(resultsController, args)
  const isLoading = useScreenState(controller, ({ isLoading }) => isLoading)
  const filteredBy = useScreenState(controller, ({ filterParams }) => filterParams.filteredBy)
  const isInSight = useIsInSight()
  useEffect(() => controller.add({ type: 'sightChanged', isInSight }), [controller, isInSight])
  useReturn(() => controller.add({ type: 'catchUp' }))
  // Above the tabs and over the title, the only place without a button.
  useNetworkNotices({ isOnTop: true, lift: 68 })

  const explore = () => {
    controller.add({ type: 'skipClicked' })
    navigation.navigateToRoute('home')
  }
  return (
    <TopBarPage title="Your Results:" onBack={null}>
      <div className={style.body}>
        <Tabs
          label="Conversation"
          tabs={['Any', 'Call', 'Chat']}
          selected={conversationTypes.indexOf(filteredBy)}
          onSelect={(tab) => controller.add({ type: 'conversationTypeChanged', filteredBy: conversationTypes[tab]! })}
          isDisabled={isLoading}
          isStill
        >
          {() => <Results controller={controller} title={args.title} />}
        </Tabs>
        <Button className={style.explore} onClick={explore}>
          Explore More Advisors
        </Button>
      </div>
    </TopBarPage>
  )
}

function Results({ controller, title }: ResultsProps) {
  const navigation = useNavigation()
  const isLoading = useScreenState(controller, ({ isLoading }) => isLoading)
  const hasFailed = useScreenState(controller, ({ hasFailed }) => hasFailed)
  if (isLoading) return <LoadingResultsView />
  if (!hasFailed) return <ResultsCarousel controller={controller} title={title} />
  return (
    <div className={style.failed}>
      <FailedResultsView title="Your matches couldn’t be loaded" onRetry={() => controller.add({ type: 'retried' })} />
      <Button
        kind="outlined"
        onClick={() => {
          controller.add({ type: 'retakeQuizClicked' })
          void navigation.pushNamedRoute('bestMatch')
        }}
      >
        Retake Quiz
      </Button>
    </div>
  )
}
