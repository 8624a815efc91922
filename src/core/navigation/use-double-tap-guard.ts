import { useEffect, useRef } from 'react'

/** In ms. Nobody sees what has come, and answers it, faster. */
const reactionTime = 400

/**
 * Drops the second tap of a double tap when the first one has brought something else under the finger: it was meant for what
 * was there before, and would press a button that the customer hasn't seen yet. `shown` changes with what is there. Only taps
 * within `reach` px of the last one count, if it is given.
 */
export function useDoubleTapGuard(shown: unknown, reach = Number.POSITIVE_INFINITY) {
  const last = useRef<PointerEvent>(undefined)
  useEffect(() => {
    if (shown === undefined) return
    const shownAt = performance.now()
    let isStray = false
    const onDown = (event: PointerEvent) => {
      const isNear = distance(last.current, event) <= reach
      last.current = event
      isStray = isNear && performance.now() - shownAt < reactionTime
    }
    const onClick = (event: MouseEvent) => {
      // A mouse counts its clicks, and is faster than a finger at the next button.
      if (!isStray || !(last.current?.pointerType === 'touch' || event.detail > 1)) return
      isStray = false
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    window.addEventListener('pointerdown', onDown, true)
    window.addEventListener('click', onClick, true)
    return () => {
      window.removeEventListener('pointerdown', onDown, true)
      window.removeEventListener('click', onClick, true)
    }
  }, [shown, reach])
}

const distance = (from: PointerEvent | undefined, to: PointerEvent) =>
  from ? Math.hypot(to.clientX - from.clientX, to.clientY - from.clientY) : Number.POSITIVE_INFINITY
