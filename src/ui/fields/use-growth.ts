import { type RefObject, useLayoutEffect } from 'react'

/** Lets a text area grow with its text on iPhones and older phones too. Newer browsers know `field-sizing`. */
export function useGrowth(area: RefObject<HTMLTextAreaElement | null>) {
  useLayoutEffect(() => {
    const field = area.current
    if (!field || CSS.supports('field-sizing', 'content')) return
    const fit = () => {
      // The field itself would have to shrink first, and the page below it would move.
      const copy = field.cloneNode() as HTMLTextAreaElement
      copy.value = field.value
      copy.style.cssText = `position: absolute; visibility: hidden; block-size: 0; inline-size: ${field.offsetWidth}px`
      field.after(copy)
      // A covered page has no sizes.
      if (copy.scrollHeight) field.style.blockSize = `${copy.scrollHeight}px`
      copy.remove()
    }
    fit()
    field.addEventListener('input', fit)
    return () => field.removeEventListener('input', fit)
  })
}
