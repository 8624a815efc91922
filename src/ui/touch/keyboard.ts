import { useEffect, useEffectEvent } from 'react'
import { phone } from '#core/platform/index.ts'

const field = 'input, textarea, select, [contenteditable]'
const control = `${field}, button, a, label, summary, [role="button"], [role="option"]`

/** Whether people type on the screen rather than on a keyboard of their own. */
export const hasScreenKeyboard = () => matchMedia('(pointer: coarse)').matches

/** Makes room for what comes next. Without a keyboard on the screen, the focus stays where it is. */
export function closeScreenKeyboard() {
  if (hasScreenKeyboard() && document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/**
 * Closes the keyboard, in the whole app, when a finger taps beside the field that has it: some browsers leave the focus
 * where it was. A finger that scrolls never lifts as a tap does.
 */
export function closeKeyboardOnTaps() {
  document.addEventListener('pointerup', ({ pointerType, target }) => {
    const isOnControl = (target as Element).closest(control)
    if (pointerType === 'touch' && !isOnControl && document.activeElement?.matches(field)) closeScreenKeyboard()
  })
}

/** iOS zooms into a field with small letters, and stays there when the customer has left it. */
export function keepFieldsFromZooming() {
  if (CSS.supports('-webkit-touch-callout', 'none'))
    document.querySelector<HTMLMetaElement>('meta[name="viewport"]')!.content += ', maximum-scale=1'
}

/** Tells a screen whenever the keyboard on the phone's screen comes or goes. */
export function useKeyboardHiddenChange(onKeyboardHiddenChanged: (isHidden: boolean) => void) {
  const onChange = useEffectEvent(onKeyboardHiddenChanged)
  useEffect(() => phone.keyboard.listen((isShown) => onChange(!isShown)), [])
}
