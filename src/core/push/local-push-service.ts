import { localPlugin } from '#core/platform/local-plugin.ts'
import type { PushAuthorizationStatus, PushService } from './push-service.ts'

interface Notifications {
  authorizationStatus(): Promise<{ status: PushAuthorizationStatus }>
  requestPermission(): Promise<{ status: 'authorized' | 'denied' }>
  showChatNotification(notification: { id: number; title: string; body: string; at?: Date }): Promise<unknown>
  cancelChatNotification(notification: { id: number }): Promise<unknown>
  setMailBadge(badge: { count: number }): Promise<unknown>
}

const id = 1111

const isDone = (work: () => Promise<unknown>) =>
  work().then(
    () => true,
    () => false,
  )

/** Shows the local marketplace what a phone would show, and takes the taps that are made there. */
export function localPushService(address: string): PushService {
  const notifications = localPlugin<Notifications>(`${address}notifications`)
  const authorizationStatus = async () => (await notifications.authorizationStatus()).status
  return {
    authorizationStatus,
    requestPermission: async () => (await notifications.requestPermission()).status,
    fetchPushToken: async () => null,
    listenForTaps(listener) {
      const taps = new BroadcastChannel('tapped push')
      taps.onmessage = ({ data }) => listener(data)
      return () => taps.close()
    },
    showChatNotification: (title, body, at) =>
      isDone(async () => {
        if ((await authorizationStatus()) !== 'authorized') throw new Error('Notifications aren’t allowed.')
        await notifications.showChatNotification({ id, title, body, at })
      }),
    cancelChatNotification: async () => void (await isDone(() => notifications.cancelChatNotification({ id }))),
    setBadge: async (count) => void (await notifications.setMailBadge({ count })),
  }
}
