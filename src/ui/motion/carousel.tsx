import { Children, type CSSProperties, type ReactNode, type TouchEvent, useEffect, useEffectEvent, useRef } from 'react'
import { watchSight } from '#ui/watch-sight.ts'
import style from './carousel.module.css'
import { scrollTo } from './scroll-to.ts'

interface Props {
  /** What the pages show, for screen readers. */
  label: string
  /** The page in sight, from 0. Another one moves there. */
  page: number
  onPage(page: number): void
  /** One child a page. */
  children: ReactNode
  /** The width of a page. With less than 100% its neighbours peek in. */
  pageWidth?: string
  /** How it moves to another page, in ms, and along which curve. */
  duration?: number
  easing?: string
  /** Moves on by itself after so many ms, and from the last page to the first. */
  interval?: number
}

/** Pages side by side, to swipe through. Dots below it, see `PageDots`, share its page. */
export function Carousel({
  label,
  page,
  onPage,
  children,
  pageWidth = '100%',
  duration = 300,
  easing,
  interval,
}: Props) {
  const scroller = useRef<HTMLElement>(null)
  /** The page that it is on its way to. */
  const goal = useRef<number>(undefined)
  const pages = Children.toArray(children)
  const last = pages.length - 1

  /** The page next to where it stands, also while a finger drags it. */
  const nearest = () => {
    const { scrollLeft, scrollWidth, clientWidth } = scroller.current!
    const way = scrollWidth - clientWidth
    return way > 0 ? Math.round((scrollLeft / way) * last) : 0
  }
  const report = () => {
    // A covered page has no widths.
    if (goal.current === undefined && scroller.current?.clientWidth && nearest() !== page) onPage(nearest())
  }

  const move = useEffectEvent(async () => {
    const element = scroller.current!
    if (!element.clientWidth || (goal.current ?? nearest()) === page) return
    goal.current = page
    const left = () => ((element.scrollWidth - element.clientWidth) * page) / last
    await scrollTo(element, { left }, duration, easing)
    if (goal.current === page) goal.current = undefined
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page moves it
  useEffect(() => void move(), [page])

  const rest = useSelfMoving(scroller, last > 0 ? interval : undefined, () => onPage(page < last ? page + 1 : 0))

  // A swipe beyond the ends of one that goes round goes round as well.
  const touch = useRef<{ x: number; page: number }>(undefined)
  const start = ({ touches }: TouchEvent) => {
    touch.current = { x: touches[0]!.clientX, page: nearest() }
  }
  const end = ({ changedTouches, currentTarget }: TouchEvent) => {
    const way = (changedTouches[0]!.clientX - touch.current!.x) / currentTarget.clientWidth
    if (way < -0.2 && touch.current!.page === last) onPage(0)
    if (way > 0.2 && touch.current!.page === 0) onPage(last)
  }

  return (
    <section
      ref={scroller}
      // Arrow keys turn the pages.
      // biome-ignore lint/a11y/noNoninteractiveTabindex: see above
      tabIndex={0}
      className={style.scroller}
      style={{ '--page-width': pageWidth } as CSSProperties}
      aria-label={label}
      aria-roledescription="carousel"
      onScroll={() => {
        rest()
        report()
      }}
      {...(interval && { onTouchStart: start, onTouchEnd: end })}
    >
      {pages.map((content, i) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a page is its place
        // biome-ignore lint/a11y/useSemanticElements: no fields belong together here
        <div key={i} className={style.page} role="group" aria-label={`${i + 1} of ${pages.length}`}>
          {content}
        </div>
      ))}
    </section>
  )
}

/**
 * Calls `moveOn` after each `interval` without a scroll, unless somebody holds or uses the carousel, can't see it, or has
 * asked the system for less motion. The function that it answers starts the interval again.
 */
function useSelfMoving(element: { current: HTMLElement | null }, interval: number | undefined, moveOn: () => void) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isInSight = useRef(false)
  const next = useEffectEvent(moveOn)

  const rest = () => {
    clearTimeout(timer.current)
    if (!interval) return
    timer.current = setTimeout(() => {
      const isHeld = element.current?.matches(':active, :focus-within')
      const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
      if (isInSight.current && !isHeld && !isStill) next()
      rest()
    }, interval)
  }
  const start = useEffectEvent(rest)

  useEffect(() => {
    if (!interval) return
    start()
    const stopWatching = watchSight(element.current!, ({ isIntersecting }) => {
      isInSight.current = isIntersecting
    })
    return () => {
      clearTimeout(timer.current)
      stopWatching()
    }
  }, [interval, element])

  return rest
}
