import { useEffect, useEffectEvent } from 'react'
import type { Release } from '#core/controller/index.ts'
import { phone } from '#core/platform/index.ts'

const field = 'input, textarea, select, [contenteditable]'
const control = `${field}, button, a, label, summary, [role="button"], [role="option"]`

/**
 * Closes the keyboard when somebody taps beside the field that has it. Not every browser does: some leave the focus
 * where it was. A finger that scrolls never lifts as a tap does.
 */
export function closeKeyboardOnTaps(): Release {
  const onTap = ({ target }: Event) => {
    const focused = document.activeElement
    if (focused instanceof HTMLElement && focused.matches(field) && !(target as Element).closest(control))
      focused.blur()
  }
  document.addEventListener('pointerup', onTap)
  return () => document.removeEventListener('pointerup', onTap)
}

/** Tells a screen whenever the keyboard on the phone's screen comes or goes. */
export function useKeyboardHiddenChange(onKeyboardHiddenChanged: (isHidden: boolean) => void) {
  const onChange = useEffectEvent(onKeyboardHiddenChanged)
  useEffect(() => phone.keyboard.listen((isShown) => onChange(!isShown)), [])
}
