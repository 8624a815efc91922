import { type ComponentProps, createContext, type TouchEvent, useRef, useState } from 'react'
import { Button } from '#ui/controls/button.tsx'
import { ProgressRing } from '#ui/controls/progress-ring.tsx'
import style from './refreshable-scroller.module.css'

interface Props extends ComponentProps<'section'> {
  /** What scrolls, for screen readers. */
  label: string
  /** Pulling the content down calls it. The ring turns until its promise is settled. */
  onRefresh?(): unknown
}

export const RefreshingContext = createContext(false)

/** How far the ring comes down before letting go refreshes, in px. */
const enough = 64

/** The part of a page that scrolls, and that a pull at its top refreshes. Keys and screen readers have a button for it. */
export function RefreshableScroller({ label, onRefresh, children, className = '', ...rest }: Props) {
  const [isRefreshing, setRefreshing] = useState(false)
  const ring = useRef<HTMLDivElement>(null)
  const pull = useRef<{ from: number; way: number }>(undefined)

  const refresh = async () => {
    if (isRefreshing) return
    setRefreshing(true)
    try {
      await onRefresh?.()
    } finally {
      setRefreshing(false)
    }
  }

  const moveRing = (way: number) => ring.current?.style.setProperty('--way', String(way / enough))
  const start = ({ currentTarget, touches }: TouchEvent) => {
    const isFree = currentTarget.scrollTop <= 0 && touches.length === 1 && !isRefreshing
    pull.current = isFree ? { from: touches[0]!.clientY, way: 0 } : undefined
  }
  const move = ({ currentTarget, touches }: TouchEvent) => {
    if (!pull.current) return
    // The finger goes twice as far as the ring, as if against a spring.
    const way = currentTarget.scrollTop > 0 ? 0 : (touches[0]!.clientY - pull.current.from) / 2
    pull.current.way = Math.max(0, Math.min(way, enough))
    moveRing(pull.current.way)
  }
  const end = () => {
    if (pull.current?.way === enough) void refresh()
    pull.current = undefined
    moveRing(0)
  }
  const touches = onRefresh && { onTouchStart: start, onTouchMove: move, onTouchEnd: end, onTouchCancel: end }

  return (
    <div className={`${style.frame} ${className}`}>
      {onRefresh && (
        <>
          <Button className={style.button} onClick={() => void refresh()}>
            Refresh
          </Button>
          <div ref={ring} className={style.ring} data-refreshing={isRefreshing} aria-hidden={!isRefreshing}>
            <ProgressRing size={24} label="Refreshing" />
          </div>
        </>
      )}
      {/* Keys scroll it also where nothing in it takes the focus. */}
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: see above */}
      <section {...rest} {...touches} className={style.scroller} aria-label={label} tabIndex={0}>
        <RefreshingContext value={isRefreshing}>{children}</RefreshingContext>
      </section>
    </div>
  )
}
