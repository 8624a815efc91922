import { type MouseEvent, useMemo } from 'react'
import { openOutside } from '#core/platform/index.ts'
import { cleanText } from './clean-html.ts'
import style from './rich-text.module.css'

interface Props {
  html: string
  /** A link was tapped; its address as written, which may be empty. Without it the link opens outside the app. */
  onLink?(address: string): void
  className?: string
}

/** Text from outside with its emphasis, lists and links, in the look of the page around it. */
export function RichText({ html, onLink = openOutside, className = '' }: Props) {
  const content = useMemo(() => ({ __html: cleanText(html) }), [html])
  const follow = (event: MouseEvent) => {
    const address = (event.target as Element).closest('a')?.getAttribute('href')
    if (address == null) return
    event.preventDefault()
    onLink(address)
  }
  // Its links are what takes the focus and the keys.
  // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: see above
  // biome-ignore lint/security/noDangerouslySetInnerHtml: it has been cleaned
  return <div className={`${style.text} ${className}`} onClick={follow} dangerouslySetInnerHTML={content} />
}
