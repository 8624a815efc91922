import { LocalNotifications } from '@capacitor/local-notifications'
import { type PushNotificationSchema, PushNotifications } from '@capacitor/push-notifications'
import { Badge } from '@capawesome/capacitor-badge'
import { subscription } from '#core/platform/subscription.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { PushPayload, PushService } from './push-service.ts'

/** One that is shown, and one that is still to come. */
const [shown, planned] = [1111, 1112]

const channel = { id: 'Chat background channel id', name: 'Chat background channel name', importance: 5 } as const

const isAllowed = async () => (await LocalNotifications.checkPermissions()).display === 'granted'

export async function nativePushService(
  platform: 'android' | 'ios',
  store: SecuredStore,
  onNewToken: () => void,
): Promise<PushService> {
  // Before `register`: iOS tells the token once.
  await PushNotifications.addListener('registration', ({ value }) => {
    void store.put('push_notifications_token', value).then(onNewToken)
  })
  if (await isAllowed()) await PushNotifications.register()
  // Before Android 8 there are no channels.
  if (platform === 'android') await LocalNotifications.createChannel(channel).catch(() => {})

  return {
    async authorizationStatus() {
      const { display } = await LocalNotifications.checkPermissions()
      if (display === 'granted') return 'authorized'
      // Android doesn't say whether the customer has been asked.
      return platform === 'ios' && display === 'denied' ? 'denied' : 'notDetermined'
    },

    async requestPermission() {
      // The plug-in for push messages always says yes on older Androids.
      const { display } = await LocalNotifications.requestPermissions()
      if (display !== 'granted') return 'denied'
      await PushNotifications.register()
      return 'authorized'
    },

    fetchPushToken: async () => ((await isAllowed()) ? store.read('push_notifications_token') : null),

    listenForTaps: (listener) =>
      subscription(async () => [
        await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
          listener(payloadOf(notification)),
        ),
      ]),

    async showChatNotification(title, body, at) {
      try {
        if (!(await isAllowed())) return false
        const look = platform === 'android' ? { channelId: channel.id } : { actionTypeId: 'primary', sound: 'default' }
        const time = at ? { id: planned, schedule: { at, allowWhileIdle: true } } : { id: shown }
        // Exact times would need a permission that Android asks for on a page of its settings.
        await LocalNotifications.schedule({
          notifications: [{ ...look, ...time, title, body, isExactNotification: false }],
        })
        return true
      } catch {
        return false
      }
    },

    async cancelChatNotification() {
      await Promise.allSettled([
        LocalNotifications.cancel({ notifications: [{ id: planned }] }),
        LocalNotifications.removeDeliveredNotificationsById({ ids: [shown, planned] }),
      ])
    },

    setBadge: (count) => Badge.set({ count }),
  }
}

/** iOS may wrap what was sent once more. */
function payloadOf({ data }: PushNotificationSchema): PushPayload {
  const inner = data?.data
  return (typeof inner === 'object' && inner) || data || {}
}
