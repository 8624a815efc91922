import { useCallback, useSyncExternalStore } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { sharedHome } from './shared-home.ts'

/** Home's controller for whoever is signed in now. */
export function useHome() {
  const home = services.get(sharedHome)
  return useSyncExternalStore(home.listen, home.current)
}

/** Brings what scrolls back to where the customer left it. Give the answer to it as `ref`. */
export function useKeptPlace(name: string) {
  return useCallback(
    (element: HTMLElement | null) => {
      if (!element) return
      const { places } = services.get(sharedHome)
      const isSideways = getComputedStyle(element).overflowX === 'auto'
      const place = places.get(name) ?? 0
      if (place) element.scrollTo(isSideways ? { left: place } : { top: place })
      const keep = () => {
        // A covered page has no places.
        if (element.clientHeight) places.set(name, isSideways ? element.scrollLeft : element.scrollTop)
      }
      element.addEventListener('scroll', keep, { passive: true })
      return () => element.removeEventListener('scroll', keep)
    },
    [name],
  )
}
