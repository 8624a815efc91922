import { type RefObject, useEffect } from 'react'
import { bringIntoSight } from '#ui/layout/bring-into-sight.ts'

/** Where the keyboard takes its room from the page, iPhones leave the field behind it that has just got the focus. */
export function useSightAboveKeyboard(control: RefObject<Element | null>) {
  useEffect(() => {
    let height = innerHeight
    const onResize = () => {
      const isLower = innerHeight < height
      height = innerHeight
      // With the frame, whose lower part says what is wrong.
      if (isLower && document.activeElement === control.current) bringIntoSight(control.current!.closest('[data-look]'))
    }
    addEventListener('resize', onResize)
    return () => removeEventListener('resize', onResize)
  }, [control])
}
