import { useCallback, useRef, useState } from 'react'

/** What each dialog and each sheet does for keys and screen readers. */
export function usePopup(label: string | undefined) {
  const popup = useRef<HTMLDivElement>(null)
  const [before] = useState(() => document.activeElement as HTMLElement | null)
  const ref = useCallback(
    (element: HTMLDivElement | null) => {
      popup.current = element
      // A `DialogTitle` takes precedence.
      if (element && !label) element.ariaLabel = element.querySelector('h1, h2, h3')?.textContent ?? null
    },
    [label],
  )
  return {
    ref,
    'aria-label': label,
    // The first field would bring up the keyboard.
    initialFocus: popup,
    /**
     * Back to where the focus was. Where that was the page as a whole, the library would give it to the page's first button,
     * with a ring that no finger has asked for.
     */
    finalFocus: () => {
      if (!before?.isConnected || before.tabIndex >= 0) return true
      before.focus({ preventScroll: true })
      return false
    },
  }
}
