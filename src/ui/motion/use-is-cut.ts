import { type RefObject, useLayoutEffect, useState } from 'react'

/** Whether a text that shows only its first lines has more. While it is whole, the last answer stays. */
export function useIsCut(element: RefObject<HTMLElement | null>, text: string, isWhole = false) {
  const [isCut, setCut] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text may be cut where this one wasn't
  useLayoutEffect(() => {
    const paragraph = element.current!
    if (isWhole) return
    const observer = new ResizeObserver(() => setCut(paragraph.scrollHeight > paragraph.clientHeight + 1))
    observer.observe(paragraph)
    return () => observer.disconnect()
  }, [element, isWhole, text])
  return isCut
}
