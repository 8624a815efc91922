import type { Release } from '#core/controller/index.ts'

/**
 * Leaves what is in sight where it is when something comes or goes above it. Most browsers do, but lose their hold while the
 * page is covered. Those of iPhones never do.
 */
export function holdPlace(scroller: HTMLElement): Release {
  let first: HTMLElement | undefined
  let firstTop = 0
  let scrolled = 0
  const look = () => {
    // A covered page has no places.
    if (!scroller.clientHeight) return
    const children = [...scroller.children] as HTMLElement[]
    const edge = scroller.getBoundingClientRect().top
    first = children.find((child) => child.getBoundingClientRect().bottom > edge)
    firstTop = first?.offsetTop ?? 0
    scrolled = scroller.scrollTop
  }
  const hold = () => {
    const way = first?.isConnected ? first.offsetTop - firstTop : 0
    // While a finger scrolls, the last place heard of may be an old one: it counts only where something has moved.
    if (scroller.clientHeight && scrolled > 0 && way) scroller.scrollTop = scrolled + way
    look()
  }
  scroller.addEventListener('scroll', look, { passive: true })
  const sizes = new ResizeObserver(hold)
  sizes.observe(scroller)
  const children = new MutationObserver(hold)
  if (!CSS.supports('overflow-anchor', 'auto')) children.observe(scroller, { childList: true })
  return () => {
    scroller.removeEventListener('scroll', look)
    sizes.disconnect()
    children.disconnect()
  }
}
