import { ScreenLoadError, useNavigation } from '#core/navigation/index.ts'
import { reachOwnServer } from '#core/platform/index.ts'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { showAppSnackBar } from '#ui/notices/index.ts'
import { errorDetails } from './error-details.ts'
import { ErrorDetailsView } from './error-details-view.tsx'
import style from './failure.module.css'

/** Stands in the place of a page that fails. */
export function Failure({ error, retry }: { error: unknown; retry(): void }) {
  const navigation = useNavigation()
  if (!(error instanceof ScreenLoadError)) return <ErrorDetailsView details={errorDetails(error)} onLeave={retry} />
  return (
    <div className={style.notLoaded}>
      <AppTopBar title="" onBack={() => void navigation.back()} />
      <FailedResultsView onRetry={startAnew} />
    </div>
  )
}

/**
 * A browser never asks again for code that it could not load, only for a new document's. All pages come back in that.
 * Offline, it would be the browser's own.
 */
const startAnew = () =>
  reachOwnServer().then(
    () => location.reload(),
    () => showAppSnackBar('No Network Connection'),
  )
