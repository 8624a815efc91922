import { importInReach, type PlatformName } from '#core/platform/index.ts'
import { remember } from '#core/platform/remember.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { PushService } from './push-service.ts'

interface PushSurroundings {
  readonly platform: PlatformName
  /** Stands in for a phone where the app runs in a browser. */
  readonly address: string
  readonly store: SecuredStore
  /** The phone has been given a new token, and it is stored. */
  readonly onNewToken: () => void
}

/** The phone's own service, or a browser's stand-in. Its plug-ins are loaded with the first call. */
export function openPushService({ platform, address, store, onNewToken }: PushSurroundings): PushService {
  const load = remember(async () => {
    if (platform === 'unknown') return (await import('./local-push-service.ts')).localPushService(address)
    return (await import('./native-push-service.ts')).nativePushService(platform, store, onNewToken)
  })
  return {
    authorizationStatus: async () => (await load()).authorizationStatus(),
    requestPermission: async () => (await load()).requestPermission(),
    fetchPushToken: async () => (await load()).fetchPushToken(),
    listenForTaps(listener) {
      const taps = importInReach(load).then((service) => service.listenForTaps(listener))
      return () => void taps.then((release) => release())
    },
    showChatNotification: async (...notification) => (await load()).showChatNotification(...notification),
    cancelChatNotification: async () => (await load()).cancelChatNotification(),
    setBadge: async (count) => (await load()).setBadge(count),
  }
}
