import { useEffect, useEffectEvent } from 'react'
import { type NetworkState, useNetwork } from '#core/network/index.ts'
import { type SnackBarOptions, showAppSnackBar } from './snack-bar.ts'

interface Options extends Pick<SnackBarOptions, 'isOnTop' | 'lift'> {
  /** Says nothing when the screen opens without a network, only when that changes. */
  isQuietAtFirst?: boolean
}

/** The screens that tell about the network. They do while they are open, also under others; the newest one speaks. */
const speakers = new Set<object>()

/** Lets a screen tell when the network is lost and when it is back. */
export function useNetworkNotices({ isOnTop, lift, isQuietAtFirst }: Options = {}) {
  const network = useNetwork()
  const announce = useEffectEvent((state: NetworkState) => {
    const isPersistent = state !== 'CONNECTED'
    console.info(`Network SnackBar is showing and isPersistent: ${isPersistent}`)
    const takeBack = showAppSnackBar(isPersistent ? 'No Network Connection' : 'Network Reconnected', {
      isPersistent,
      isOnTop,
      lift,
    })
    if (!isPersistent) return
    // By then this screen may be gone, and the one in its place may say nothing of the network.
    const leave = network.listenForNews((news) => {
      leave()
      if (news === 'CONNECTED') takeBack()
    })
  })
  const announceAtFirst = useEffectEvent(() => {
    if (network.isOffline && !isQuietAtFirst) announce(network.state)
  })
  useEffect(() => {
    const speaker = {}
    speakers.add(speaker)
    announceAtFirst()
    const leave = network.listenForNews((state) => {
      if ([...speakers].at(-1) === speaker) announce(state)
    })
    return () => {
      speakers.delete(speaker)
      leave()
    }
  }, [network])
}
