import add from '@material-symbols/svg-400/rounded/add.svg?raw'
import remove from '@material-symbols/svg-400/rounded/remove.svg?raw'
import { type CSSProperties, useRef, useState } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import style from './expandable-text.module.css'
import { useIsCut } from './use-is-cut.ts'

interface Props {
  text: string
  /** How many lines it shows at first. */
  lines?: number
  /** A link at the end of the text instead of a button below it. */
  isLink?: boolean
  moreLabel?: string
  lessLabel?: string
  onExpandedChange?(isExpanded: boolean): void
}

/** A long text that opens in place. One that fits has nothing to open. */
export function ExpandableText({
  text,
  isLink,
  lines = isLink ? 5 : 10,
  moreLabel = 'Read more',
  lessLabel = 'Read less',
  onExpandedChange,
}: Props) {
  const paragraph = useRef<HTMLParagraphElement>(null)
  const [isExpanded, setExpanded] = useState(false)
  const isCut = useIsCut(paragraph, text, isExpanded)

  const toggle = () => {
    setExpanded(!isExpanded)
    if (!isLink) paragraph.current!.animate({ opacity: [0.4, 1] }, 400)
    onExpandedChange?.(!isExpanded)
  }

  return (
    <div className={style.frame} data-link={isLink} data-expanded={isExpanded} data-cut={isCut}>
      <p ref={paragraph} className={style.text} style={{ '--lines': lines } as CSSProperties}>
        {text}
      </p>
      {isCut && (
        <button type="button" className={style.toggle} aria-expanded={isExpanded} onClick={toggle}>
          {!isLink && <Icon svg={isExpanded ? remove : add} size={18} />}
          {isExpanded ? lessLabel : moreLabel}
        </button>
      )}
    </div>
  )
}
