import { useEffect, useEffectEvent } from 'react'
import type { ConnectivityWatcher } from '#core/network/index.ts'

/** Lets a screen catch up as soon as the network is back. */
export function useReconnection(watcher: Pick<ConnectivityWatcher, 'listenForNews'>, catchUp: () => void) {
  const onReconnection = useEffectEvent(catchUp)
  useEffect(() => watcher.listenForNews((state) => state === 'CONNECTED' && onReconnection()), [watcher])
}
