interface Place {
  /** Asked anew with every frame, because what comes into sight may turn out higher than thought. */
  top?(): number
  left?(): number
}

/** What is scrolling, and how to stop it. */
const running = new WeakMap<HTMLElement, AbortController>()

/** Whether `scrollTo` is moving it right now. */
export const isScrolling = (scroller: HTMLElement) => running.get(scroller)?.signal.aborted === false

/**
 * Scrolls there in the given time, which the browser's own smooth scrolling doesn't take. A finger, a wheel or another
 * call for the same element ends it.
 */
export async function scrollTo(scroller: HTMLElement, { top, left }: Place, duration: number, easing = 'ease-in-out') {
  const [fromTop, fromLeft] = [scroller.scrollTop, scroller.scrollLeft]
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
  // Animates nothing: it only tells how far along the curve the time is.
  const clock = scroller.animate(null, { duration: isStill ? 0 : duration, easing, fill: 'forwards' })
  const stop = new AbortController()
  running.get(scroller)?.abort()
  running.set(scroller, stop)
  for (const event of ['touchstart', 'wheel', 'keydown'])
    scroller.addEventListener(event, () => stop.abort(), { signal: stop.signal, passive: true })

  // A snapping scroller would pull back at every step.
  scroller.style.scrollSnapType = 'none'
  stop.signal.addEventListener('abort', () => {
    scroller.style.scrollSnapType = ''
  })
  while (!stop.signal.aborted && scroller.isConnected) {
    const progress = clock.effect?.getComputedTiming().progress ?? 1
    if (top) scroller.scrollTop = fromTop + (top() - fromTop) * progress
    if (left) scroller.scrollLeft = fromLeft + (left() - fromLeft) * progress
    if (progress === 1) break
    await new Promise(requestAnimationFrame)
  }
  clock.cancel()
  stop.abort()
}
