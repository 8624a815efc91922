import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'
import type { VirtualizerHandle } from 'virtua'
import { isScrolling } from '#ui/motion/scroll-to.ts'

/**
 * Lets a list begin at its end, and keeps the end in sight while the reader is there: when rows come, when they turn out
 * higher than thought, and when the keyboard takes its place. Whoever has scrolled up stays where they are.
 */
export function useEndInSight(
  list: RefObject<VirtualizerHandle | null>,
  header: RefObject<HTMLElement | null>,
  count: number,
  isOn = false,
) {
  const isAtEnd = useRef(isOn)
  const stay = useEffectEvent(() => {
    // A scroll that is under way looks for the end by itself.
    if (isAtEnd.current && count > 0 && !isScrolling(header.current!.parentElement!))
      list.current?.scrollToIndex(count - 1, { align: 'end', offset: 10_000 })
  })
  useLayoutEffect(() => {
    if (!isOn) return
    const scroller = header.current!.parentElement!
    const sizes = new ResizeObserver(() => stay())
    for (const element of [scroller, ...scroller.children]) sizes.observe(element)
    let before = 0
    const follow = () => {
      const { scrollTop, scrollHeight, clientHeight } = scroller
      isAtEnd.current = scrollHeight - clientHeight - scrollTop < 24 || (isAtEnd.current && scrollTop >= before)
      before = scrollTop
    }
    scroller.addEventListener('scroll', follow, { passive: true })
    return () => {
      sizes.disconnect()
      scroller.removeEventListener('scroll', follow)
    }
  }, [header, isOn])
}
