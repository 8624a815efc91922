import { useEffect, useEffectEvent, useRef, useState } from 'react'
import shield from '#assets/pictures/shield.svg'
import { Button } from '#ui/controls/button.tsx'
import { EmptyResultsView, FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { PageProgress } from './page-progress.tsx'
import { hasInAppBrowser, visit } from './visit.ts'
import style from './visit-view.module.css'

interface Props {
  url: string
  /** Ends the visit at this address. */
  isEnd?(address: string): boolean
  /** The visit is over, at the address that ended it, or closed by the customer. */
  onEnd(address?: string): void
  /** The button that a browser needs to open a new tab. */
  action: string
}

/** Stands below a page from outside that opens above the app, or in another tab. */
export function VisitView({ url, isEnd, onEnd, action }: Props) {
  const [status, setStatus] = useState<'ready' | 'open' | 'failed'>('ready')
  const left = useRef<AbortController>(undefined)

  const open = async () => {
    left.current = new AbortController()
    const { signal } = left.current
    setStatus('open')
    try {
      const end = await visit(url, { isEnd, signal })
      if (!signal.aborted) onEnd(end)
    } catch {
      setStatus('failed')
    }
  }
  const openAtOnce = useEffectEvent(() => hasInAppBrowser && void open())

  useEffect(() => {
    openAtOnce()
    return () => left.current?.abort()
  }, [])

  if (status === 'failed') return <FailedResultsView onRetry={() => void open()} />
  return (
    <div className={style.view}>
      {status === 'open' ? (
        <>
          <PageProgress />
          <p role="status">Waiting for you to come back…</p>
        </>
      ) : (
        !hasInAppBrowser && (
          <EmptyResultsView image={shield} title="This Page Opens in a New Tab">
            <Button onClick={() => void open()}>{action}</Button>
          </EmptyResultsView>
        )
      )}
    </div>
  )
}
