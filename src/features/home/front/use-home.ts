import { useCallback, useSyncExternalStore } from 'react'
import { services } from '#core/locator/service-locator.ts'
import { holdPlace } from '#ui/motion/hold-place.ts'
import { sharedHome } from './shared-home.ts'

/** Home's controller for whoever is signed in now. */
export function useHome() {
  const home = services.get(sharedHome)
  return useSyncExternalStore(home.listen, home.current)
}

/** Brings what scrolls back to where the customer left it. Give the answer to it as `ref`. */
export function useKeptPlace(name: string, side: 'scrollTop' | 'scrollLeft') {
  return useCallback(
    (element: HTMLElement | null) => {
      if (!element) return
      const { places } = services.get(sharedHome)
      const place = places.get(name)
      if (place) element[side] = place
      const keep = () => {
        // A covered page has no places.
        if (element.clientHeight) places.set(name, element[side])
      }
      element.addEventListener('scroll', keep, { passive: true })
      const letGo = holdPlace(element)
      return () => {
        element.removeEventListener('scroll', keep)
        letGo()
      }
    },
    [name, side],
  )
}

/** Whether a row has been scrolled, so that its first cards may be out of sight. */
export const hasKeptPlace = (name: string) => services.get(sharedHome).places.has(name)
