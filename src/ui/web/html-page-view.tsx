import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { openOutside } from '#core/platform/index.ts'
import { cleanDocument } from './clean-html.ts'
import style from './html-page-view.module.css'
import { PageProgress } from './page-progress.tsx'

interface Props {
  /** What the document is, for screen readers. */
  title: string
  html: string
  /** The document has a link that closes whatever shows it. */
  onClose(): void
  /** Any other link was tapped. Without it the link opens outside the app. */
  onLink?(address: string): void
  /** Lets what lies behind it shine through, and shows no progress. */
  isTransparent?: boolean
}

/** Shows an HTML document from outside, in its own look. Its scripts don't run, and its links lead nowhere by themselves. */
export function HtmlPageView({ title, html, onClose, onLink = openOutside, isTransparent }: Props) {
  const frame = useRef<HTMLIFrameElement>(null)
  const document = useMemo(() => cleanDocument(html), [html])
  const [loaded, setLoaded] = useState('')

  const follow = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source !== frame.current!.contentWindow || typeof data !== 'string') return
    if (/^action:\/\/close\b/i.test(data)) onClose()
    else if (data !== 'about:blank') onLink(data)
  })
  useEffect(() => {
    const listen = (event: MessageEvent) => follow(event)
    window.addEventListener('message', listen)
    return () => window.removeEventListener('message', listen)
  }, [])

  return (
    <div className={style.frame} data-transparent={isTransparent}>
      {!isTransparent && loaded !== document && <PageProgress />}
      {/* With the app's own origin it could reach the app. */}
      <iframe ref={frame} title={title} sandbox="allow-scripts" srcDoc={document} onLoad={() => setLoaded(document)} />
    </div>
  )
}
