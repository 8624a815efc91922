import { useAfterFirstPaint } from '#ui/after-first-paint.ts'

const load = () => import('./snack-bars.tsx')

/** Shows the app's one snack bar. Stands once, after the pages, in the element that it lies over. */
export function SnackBarHost() {
  const loaded = useAfterFirstPaint(load)
  return loaded && <loaded.SnackBars />
}
