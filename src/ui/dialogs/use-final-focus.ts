import { useState } from 'react'

/**
 * Where the focus goes when a dialog has closed: back. Where it was on the page as a whole, the library would give it to
 * the page's first button, with a ring that no finger has asked for.
 */
export function useFinalFocus() {
  const [before] = useState(() => document.activeElement as HTMLElement | null)
  return () => {
    if (!before?.isConnected || before.tabIndex >= 0) return true
    before.focus({ preventScroll: true })
    return false
  }
}
