import { type ReactNode, useEffect } from 'react'
import { loadScreen, type PageStack, ScreenLoadError, useNavigation, usePage } from '#core/navigation/index.ts'
import { importInReach } from '#core/platform/index.ts'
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
  const navigation = useNavigation()
  useEffect(() => {
    let isWanted = true
    const load = () => loadScreen(route)
    // What a newer version has replaced never comes, and has been reported.
    importInReach(load, () => isWanted).then(onFound, () => {})
    return () => {
      isWanted = false
    }
  }, [route, onFound])
  return (
    <NotLoaded>
      <FailedResultsView onRetry={() => loadScreen(route).then(onFound, (error) => startAnew(error, navigation))} />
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
 * Only a new document helps where a newer version of the app has taken the place of this one. All pages come back in it, but a
 * chat would be over: its customer goes back instead. What a bad line has lost comes without one. Offline, it would be the
 * browser's own.
 */
function startAnew(error: unknown, navigation: PageStack) {
  const isLost = error instanceof DOMException && error.name === 'NetworkError'
  if (isLost || !navigator.onLine) return showAppSnackBar('No Network Connection')
  const below = navigation.pages.slice(0, -1)
  const isInChat = below.some(({ name, extra }) => name === 'chatConversation' && 'live' in Object(extra))
  if (isInChat) return void navigation.back()
  location.reload()
}
