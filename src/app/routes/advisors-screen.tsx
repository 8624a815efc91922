import { type ComponentProps, useState } from 'react'
import { usePage } from '#core/navigation/index.ts'
import AdvisorListScreen from '#features/advisors/list/advisor-list-screen.tsx'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { LoadingResultsView } from '#ui/layout/empty-results-view.tsx'

const loadResults = () => import('#features/home/results/results-screen.tsx')

/** Lists of advisors, and, for whoever comes from the questionnaire, its results. */
export default function AdvisorsScreen() {
  const { extra } = usePage('advisorsListBottomNav')
  const [{ tokenIdKey: token, advisorListScreenTopicTitleKey: title = '' }] = useState(extra ?? {})
  return token ? <Results token={token} title={title} /> : <AdvisorListScreen />
}

function Results(results: ComponentProps<Awaited<ReturnType<typeof loadResults>>['ResultsScreen']>) {
  const screen = useAfterFirstPaint(loadResults, true)
  return screen ? <screen.ResultsScreen {...results} /> : <LoadingResultsView />
}
