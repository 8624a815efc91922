import { type ReactNode, useRef } from 'react'
import style from './swipe-away.module.css'

interface Props {
  /** What lies behind the row and what swiping does: "Delete". */
  action: string
  /** The row is out of sight now and has to leave its list. */
  onGone(): void
  children: ReactNode
}

/** A row that a swipe toward the start takes away. For mice, keys and screen readers the action is a button. */
export function SwipeAway({ action, onGone, children }: Props) {
  const row = useRef<HTMLDivElement>(null)
  const isGone = useRef(false)

  const leave = async () => {
    if (isGone.current) return
    isGone.current = true
    const element = row.current!
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    // Not quite to nothing: the list draws no rows where it has measured none.
    const heights = [`${element.offsetHeight}px`, '1px']
    await element.animate({ height: heights }, { duration: isStill ? 0 : 300, easing: 'ease', fill: 'forwards' })
      .finished
    onGone()
  }

  return (
    <div ref={row} className={style.row}>
      <div
        className={style.track}
        onScroll={({ currentTarget: { scrollLeft, clientWidth } }) => {
          if (clientWidth && scrollLeft >= clientWidth - 1) void leave()
        }}
      >
        <div className={style.content}>{children}</div>
        <div className={style.gap} />
      </div>
      <button type="button" className={style.action} onClick={() => void leave()}>
        {action}
      </button>
    </div>
  )
}
