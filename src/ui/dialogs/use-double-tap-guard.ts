import { useEffect } from 'react'

/** Nobody reads a dialog and answers it faster. */
const reactionTime = 400

/**
 * Drops the second tap of a double tap that has opened a dialog: it was meant for the button below, and would close the
 * dialog, or choose something in it, before the customer has seen it.
 */
export function useDoubleTapGuard(dialogId: unknown) {
  useEffect(() => {
    if (dialogId === undefined) return
    const openedAt = performance.now()
    let isStray = false
    let isTouch = false
    const onDown = ({ pointerType }: PointerEvent) => {
      isTouch = pointerType === 'touch'
      isStray = performance.now() - openedAt < reactionTime
    }
    const onClick = (event: MouseEvent) => {
      // A mouse counts its clicks, and is faster than a finger at the next button.
      if (!isStray || !(isTouch || event.detail > 1)) return
      isStray = false
      event.preventDefault()
      event.stopImmediatePropagation()
    }
    window.addEventListener('pointerdown', onDown, true)
    window.addEventListener('click', onClick, true)
    return () => {
      window.removeEventListener('pointerdown', onDown, true)
      window.removeEventListener('click', onClick, true)
    }
  }, [dialogId])
}
