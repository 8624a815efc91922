import type { ReactNode } from 'react'
import { ScreenLoadError, useNavigation } from '#core/navigation/index.ts'
import { reachOwnServer } from '#core/platform/index.ts'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import { FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { showAppSnackBar } from '#ui/notices/index.ts'
import { errorDetails } from './error-details.ts'
import { ErrorDetailsView } from './error-details-view.tsx'
import style from './failure.module.css'

/** Stands in the place of a page that fails. The way home ends that page. */
export function Failure({ error }: { error: unknown }) {
  if (!(error instanceof ScreenLoadError)) return <ErrorDetailsView details={errorDetails(error)} />
  return (
    <NotLoaded>
      <FailedResultsView onRetry={startAnew} />
    </NotLoaded>
  )
}

/** Stands in the place of the whole app, which has to be drawn again to show home. */
export const AppFailure = ({ error, retry }: { error: unknown; retry(): void }) => (
  <ErrorDetailsView details={errorDetails(error)} onLeave={retry} />
)

/** Stands in the place of a page whose code is slow to come. */
export const Waiting = () => (
  <NotLoaded>
    <LoadingResultsView />
  </NotLoaded>
)

function NotLoaded({ children }: { children: ReactNode }) {
  const navigation = useNavigation()
  const hasWayBack = navigation.canPop || !navigation.top.route.hasBar
  return (
    <main className={style.notLoaded}>
      <AppTopBar title={null} onBack={hasWayBack ? () => void navigation.back() : undefined} />
      {children}
    </main>
  )
}

/**
 * Many browsers never ask again for code that they couldn't load, only for a new document's. All pages come back in that.
 * Offline, it would be the browser's own.
 */
const startAnew = () =>
  reachOwnServer().then(
    () => location.reload(),
    () => showAppSnackBar('No Network Connection'),
  )
