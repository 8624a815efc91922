/**
 * Tells whether and how much of an element is in sight, at once and with every change. A busy browser tells several changes
 * together: the last one holds. Answers with its end.
 */
export function watchSight(
  element: Element,
  see: (now: IntersectionObserverEntry) => void,
  options?: IntersectionObserverInit,
) {
  const observer = new IntersectionObserver((changes) => see(changes.at(-1)!), options)
  observer.observe(element)
  return () => observer.disconnect()
}
