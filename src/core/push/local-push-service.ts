import { localPlugin } from '#core/platform/local-plugin.ts'
import type { PushService } from './push-service.ts'

interface Notifications {
  show(notification: { title: string; body: string; at?: string }): Promise<unknown>
  cancel(): Promise<unknown>
  setBadge(badge: { count: number }): Promise<unknown>
}

/** For browsers, which have no push messages: what a phone would show is posted to the address, where it can be looked at. */
export function localPushService(address: string): PushService {
  const notifications = localPlugin<Notifications>(`${address}notifications`)
  const isDone = (call: Promise<unknown>) =>
    call.then(
      () => true,
      () => false,
    )
  return {
    authorizationStatus: async () => null,
    requestPermission: async () => 'denied',
    showChatNotification: (title, body, at) => isDone(notifications.show({ title, body, at: at?.toISOString() })),
    cancelChatNotification: async () => void (await isDone(notifications.cancel())),
    setBadge: async (count) => void (await isDone(notifications.setBadge({ count }))),
  }
}
