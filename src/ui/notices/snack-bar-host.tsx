import { useSyncExternalStore } from 'react'
import { snackBars } from './snack-bar.ts'

/** Draws the app's one snack bar. Stands once, above all pages. */
export function SnackBarHost() {
  const bar = useSyncExternalStore(snackBars.listen, snackBars.current)
  return bar && <div role="status">{bar.text}</div>
}
