import { useSyncExternalStore } from 'react'
import { useAfterFirstPaint } from '#ui/after-first-paint.ts'
import { currentSnackBar, onSnackBar } from './snack-bar.ts'

const load = () => import('./snack-bars.tsx')

/** Shows the app's one snack bar. Stands once, after the pages, in the element that it lies over. */
export function SnackBarHost() {
  const loaded = useAfterFirstPaint(load, !!useSyncExternalStore(onSnackBar, currentSnackBar))
  return loaded && <loaded.SnackBars />
}
