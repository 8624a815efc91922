export { hideCurrentSnackBar, showAppSnackBar } from './snack-bar.ts'
export { SnackBarHost } from './snack-bar-host.tsx'
export { useNetworkNotices } from './use-network-notices.ts'
export { useWhenOnline } from './use-when-online.ts'
