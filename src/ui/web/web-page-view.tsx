import openInNew from '@material-symbols/svg-400/rounded/open_in_new.svg?raw'
import { useState } from 'react'
import { openOutside } from '#core/platform/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import { EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { securePage } from './addresses.ts'
import { PageProgress } from './page-progress.tsx'
import { hasInAppBrowser } from './visit.ts'
import { VisitView } from './visit-view.tsx'
import style from './web-page-view.module.css'

interface Props {
  title: string
  /** An absolute address. */
  url: string
  onClose(): void
}

/** Shows a page from outside under its title. */
export function WebPageView({ title, url, onClose }: Props) {
  const page = securePage(url)
  return (
    <div className={style.view}>
      <AppTopBar
        title={title}
        onBack={onClose}
        actions={
          // Nobody can tell whether a page has refused to be framed.
          page && <IconButton icon={openInNew} label="Open in browser" onClick={() => openOutside(url)} />
        }
      />
      <div className={style.body}>
        {!page ? (
          <EmptyResultsView title="Something Went Wrong" message="This page can’t be shown." />
        ) : hasInAppBrowser ? (
          <VisitView url={url} action="Open" onEnd={() => onClose()} />
        ) : (
          <PageFrame title={title} url={page} />
        )}
      </div>
    </div>
  )
}

function PageFrame({ title, url }: { title: string; url: URL }) {
  const [isLoaded, setLoaded] = useState(false)
  // Pages need their own storage. One from the app's own origin would reach the app's.
  const isOwn = url.origin === location.origin
  const rights = `allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox${isOwn ? '' : ' allow-same-origin'}`
  return (
    <>
      {!isLoaded && <PageProgress />}
      <iframe
        title={title}
        src={url.href}
        sandbox={rights}
        referrerPolicy="no-referrer"
        onLoad={() => setLoaded(true)}
      />
    </>
  )
}
