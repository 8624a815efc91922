import { useEffect, useEffectEvent, useRef } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import { phone } from '#core/platform/index.ts'

/** Calls `catchUp` when the customer is back on the page, from one above it or from outside the app. */
export function useReturn(catchUp: () => void) {
  const isInSight = useIsInSight()
  const wasCovered = useRef(false)
  const onReturn = useEffectEvent(catchUp)
  useEffect(() => {
    if (!isInSight) {
      wasCovered.current = true
      return
    }
    if (wasCovered.current) onReturn()
    return phone.lifeCycle.listen((state) => state === 'resumed' && onReturn())
  }, [isInSight])
}
