import type { ReactNode } from 'react'
import { loadScreen, ScreenLoadError, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { reachOwnServer } from '#core/platform/index.ts'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import { FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { showAppSnackBar } from '#ui/notices/index.ts'
import { errorDetails } from './error-details.ts'
import { ErrorDetailsView } from './error-details-view.tsx'
import style from './failure.module.css'

/** Stands in the place of a page that fails. The way home ends that page. */
export const Failure = ({ error, retry }: { error: unknown; retry(): void }) =>
  error instanceof ScreenLoadError ? <Missing onFound={retry} /> : <ErrorDetailsView details={errorDetails(error)} />

function Missing({ onFound }: { onFound(): void }) {
  const { route } = usePage()
  useReturn(() => void loadScreen(route).then(onFound, () => {}))
  return (
    <NotLoaded>
      <FailedResultsView onRetry={() => loadScreen(route).then(onFound, startAnew)} />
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
 * For code that doesn't come at the second try either: a newer version of the app may have taken its place. All pages come
 * back in the new document. Offline, it would be the browser's own.
 */
const startAnew = () =>
  reachOwnServer().then(
    () => location.reload(),
    () => showAppSnackBar('No Network Connection'),
  )
