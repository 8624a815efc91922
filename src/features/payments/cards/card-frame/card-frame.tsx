import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { CheckoutComToken } from '#data/models/cards.ts'
import { OccludedArea } from '#ui/fields/occluded-area.tsx'
import { FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import style from './card-frame.module.css'

interface Props {
  /** See `cardPage`. */
  page: string | undefined
  isSaving: boolean
  isZipRefused: boolean
  /** Without a token the card couldn't be traded for one. */
  onTokenized(token: CheckoutComToken | null): void
}

/** In ms. A form or a token that hasn't come by then won't. */
const patience = 20_000

/** The card processor's form. In a frame without the app's origin its script reaches nothing of the app. */
export function CardFrame({ page, isSaving, isZipRefused, onTokenized }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  const [status, setStatus] = useState<'loading' | 'ready' | 'tokenizing' | 'failed'>(page ? 'loading' : 'failed')

  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    // Every such frame has the same origin, "null": only the window tells which one it is.
    if (!frame.current || source !== frame.current.contentWindow) return
    const { channel, message } = Object(data) as { channel?: string; message?: { checkoutComToken?: unknown } }
    if (channel === 'onFrameReady') setStatus('ready')
    if (channel === 'onFrameFailed') setStatus('failed')
    if (channel === 'onCardSubmitted') setStatus('tokenizing')
    if (channel === 'onCardTokenized') end(readToken(message?.checkoutComToken))
    if (channel === 'onCardTokenizationFailed') end(null)
  })
  const end = (token: CheckoutComToken | null) => {
    setStatus('ready')
    onTokenized(token)
  }
  useEffect(() => {
    const listen = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listen)
    return () => window.removeEventListener('message', listen)
  }, [])

  const giveUp = useEffectEvent(() => (status === 'loading' ? setStatus('failed') : end(null)))
  useEffect(() => {
    if (status !== 'loading' && status !== 'tokenizing') return
    const timer = setTimeout(() => giveUp(), patience)
    return () => clearTimeout(timer)
  }, [status])

  const isBusy = status === 'tokenizing' || isSaving
  useEffect(() => {
    if (status !== 'loading') frame.current?.contentWindow?.postMessage({ isBusy, isZipRefused }, '*')
  }, [status, isBusy, isZipRefused])

  if (status === 'failed') return <FailedResultsView onRetry={() => setStatus(page ? 'loading' : 'failed')} />
  return (
    <LoadingOverlay isLoading={status === 'loading' || isBusy}>
      <OccludedArea>
        <iframe ref={frame} className={style.frame} title="Card" sandbox="allow-scripts allow-forms" srcDoc={page} />
      </OccludedArea>
    </LoadingOverlay>
  )
}

/** A token that isn't what was agreed is none. */
function readToken(json: unknown) {
  try {
    return CheckoutComToken.fromJson(json)
  } catch {
    return null
  }
}
