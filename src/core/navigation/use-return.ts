import { useEffect, useEffectEvent, useRef } from 'react'
import { useIsInSight } from '../controller/hooks.ts'
import { useNetwork } from '../network/network-context.ts'
import { phone } from '../platform/this-phone.ts'

/**
 * Keeps a page true: calls `catchUp` when the customer is back on it, from one above it or from outside the app, and when
 * the network is back. The page keeps what it shows until the answer is there.
 */
export function useReturn(catchUp: () => void) {
  const isInSight = useIsInSight()
  const network = useNetwork()
  const wasCovered = useRef(false)
  const onReturn = useEffectEvent(catchUp)
  useEffect(() => {
    if (!isInSight) {
      wasCovered.current = true
      return
    }
    if (wasCovered.current) onReturn()
    const releases = [
      phone.lifeCycle.listen((state) => state === 'resumed' && onReturn()),
      network.listenForNews((state) => state === 'CONNECTED' && onReturn()),
    ]
    return () => {
      for (const release of releases) release()
    }
  }, [isInSight, network])
}
