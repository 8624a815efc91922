import { type ReactNode, type RefObject, use, useEffect, useRef } from 'react'
import { OccludedAreasContext } from './occluded-areas.ts'

/** Keeps an element out of the session recording, wherever scrolling, the keyboard or a change of page moves it. */
export function useOccludedArea(element: RefObject<Element | null>, isSecret = true) {
  const areas = use(OccludedAreasContext)
  useEffect(() => {
    if (!areas || !isSecret) return
    let covered = ''
    const cover = () => {
      // The timer may run once more when the element has gone already.
      if (!element.current) return
      const { left, top, right, bottom } = element.current.getBoundingClientRect()
      const place = `${left} ${top} ${right} ${bottom}`
      if (place === covered || left === right) return
      covered = place
      areas.cover({ left, top, right, bottom })
    }
    // Scrolling says when it moves things. Much else doesn't: keyboards, pages that slide, rows put in above.
    const timer = setInterval(cover, 50)
    addEventListener('scroll', cover, { capture: true, passive: true })
    return () => {
      clearInterval(timer)
      removeEventListener('scroll', cover, { capture: true })
    }
  }, [areas, element, isSecret])
}

export function OccludedArea({ children }: { children: ReactNode }) {
  const element = useRef<HTMLDivElement>(null)
  useOccludedArea(element)
  return <div ref={element}>{children}</div>
}
