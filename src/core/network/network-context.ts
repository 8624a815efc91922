import { createContext, use, useSyncExternalStore } from 'react'
import type { ConnectivityWatcher } from './connectivity-watcher.ts'

type Network = Pick<ConnectivityWatcher, 'state' | 'isOffline' | 'listen' | 'listenForNews'>

/** Whether the marketplace can be reached, for the views below. */
export const NetworkContext = createContext<Network>({
  state: 'CONNECTED',
  isOffline: false,
  listen: () => () => {},
  listenForNews: () => () => {},
})

export const useNetwork = () => use(NetworkContext)

export function useIsOffline(): boolean {
  const network = useNetwork()
  return useSyncExternalStore(network.listen, () => network.isOffline)
}
