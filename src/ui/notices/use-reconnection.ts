import { useEffect, useEffectEvent } from 'react'
import { useNetwork } from '#core/network/index.ts'

/** Does something as soon as the network is back, also on a page that is covered. Most pages want `useReturn`. */
export function useReconnection(catchUp: () => void) {
  const network = useNetwork()
  const onReconnection = useEffectEvent(catchUp)
  useEffect(() => network.listenForNews((state) => state === 'CONNECTED' && onReconnection()), [network])
}
