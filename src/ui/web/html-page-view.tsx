import { useEffect, useEffectEvent, useMemo, useState } from 'react'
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
  const { source, word } = useMemo(() => cleanDocument(html), [html])
  const [restarts, setRestarts] = useState(0)
  const frame = `${word} ${restarts}`
  const [loaded, setLoaded] = useState('')

  const follow = useEffectEvent(({ data }: MessageEvent) => {
    if (data?.word !== word) return
    if (/^action:\/\/close\b/i.test(data.address)) onClose()
    else if (data.address !== 'about:blank') onLink(data.address)
  })
  useEffect(() => {
    const listen = (event: MessageEvent) => follow(event)
    window.addEventListener('message', listen)
    return () => window.removeEventListener('message', listen)
  }, [])

  return (
    <div className={style.frame} data-transparent={isTransparent}>
      {!isTransparent && loaded !== frame && <PageProgress />}
      <iframe
        key={frame}
        title={title}
        // With the app's own origin it could reach the app.
        sandbox="allow-scripts"
        srcDoc={source}
        // What loads second is another page: the document comes back in its place.
        onLoad={() => (loaded === frame ? setRestarts(restarts + 1) : setLoaded(frame))}
      />
    </div>
  )
}
