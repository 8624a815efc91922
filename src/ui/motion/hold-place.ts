import type { Release } from '#core/controller/index.ts'

/** Leaves what is in sight where it is when something comes or goes above it. Most browsers do, but not those of iPhones. */
export function holdPlace(scroller: HTMLElement): Release {
  if (CSS.supports('overflow-anchor', 'auto')) return () => {}
  let first: HTMLElement | undefined
  let top = 0
  const look = () => {
    const children = [...scroller.children] as HTMLElement[]
    const edge = scroller.getBoundingClientRect().top
    first = children.find((child) => child.getBoundingClientRect().bottom > edge)
    top = first?.offsetTop ?? 0
  }
  const hold = () => {
    // A covered page has no places.
    if (!scroller.clientHeight) return
    if (first?.isConnected && scroller.scrollTop > 0) scroller.scrollTop += first.offsetTop - top
    look()
  }
  scroller.addEventListener('scroll', look, { passive: true })
  const observer = new MutationObserver(hold)
  observer.observe(scroller, { childList: true })
  return () => {
    scroller.removeEventListener('scroll', look)
    observer.disconnect()
  }
}
