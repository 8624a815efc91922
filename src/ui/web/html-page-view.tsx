import { useEffectEvent, useMemo, useState } from 'react'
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
  const document = useMemo(() => cleanDocument(html), [html])
  const [loaded, setLoaded] = useState('')

  const follow = useEffectEvent((event: MouseEvent) => {
    const link = (event.target as Element).closest?.('[href]')
    const address = link?.getAttribute('href')?.trim()
    // A place in the document itself.
    if (!address || address.startsWith('#')) return
    event.preventDefault()
    if (/^action:\/\/close\b/i.test(address)) onClose()
    else if (address !== 'about:blank') onLink(address)
  })

  return (
    <div className={style.frame} data-transparent={isTransparent}>
      {!isTransparent && loaded !== document && <PageProgress />}
      {/* The app listens to the clicks in there, which takes the same origin. Without scripts nobody in there can use it. */}
      <iframe
        title={title}
        sandbox="allow-same-origin"
        srcDoc={document}
        onLoad={({ currentTarget: { contentDocument } }) => {
          contentDocument?.addEventListener('click', (event) => follow(event))
          setLoaded(document)
        }}
      />
    </div>
  )
}
