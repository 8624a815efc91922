import { useCallback } from 'react'
import { usePage } from '#core/navigation/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import { showNoInternetDialog } from '#ui/dialogs/index.ts'

/** Does what makes no sense without a network. While there is none, the customer hears that instead. */
export function useWhenOnline(watcher: Pick<ConnectivityWatcher, 'isOffline'>) {
  const page = usePage()
  return useCallback(
    (act: () => void | Promise<void>) => {
      if (watcher.isOffline) void showNoInternetDialog(page)
      else void act()
    },
    [watcher, page],
  )
}
