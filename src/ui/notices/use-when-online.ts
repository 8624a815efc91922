import { useCallback } from 'react'
import { usePage } from '#core/navigation/index.ts'
import { useNetwork } from '#core/network/index.ts'
import { hideNoInternetDialog, showNoInternetDialog } from '#ui/dialogs/index.ts'
import { useReconnection } from './use-reconnection.ts'

/** Does what makes no sense without a network. While there is none, the customer hears that instead. */
export function useWhenOnline() {
  const network = useNetwork()
  const page = usePage()
  useReconnection(() => hideNoInternetDialog(page))
  return useCallback(
    (act: () => void | Promise<void>) => {
      if (network.isOffline) void showNoInternetDialog(page)
      else void act()
    },
    [network, page],
  )
}
