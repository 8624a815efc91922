/** Whether people type on the screen rather than on a keyboard of their own. */
export const hasScreenKeyboard = () => matchMedia('(pointer: coarse)').matches

/** Makes room for what comes next. Without a keyboard on the screen, the focus stays where it is. */
export function closeScreenKeyboard() {
  if (hasScreenKeyboard() && document.activeElement instanceof HTMLElement) document.activeElement.blur()
}
