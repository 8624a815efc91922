import { setTimeout as pause } from 'node:timers/promises'
import type { InstalledPlugin } from './installed-plugins.ts'
import { answerCall } from './native-http.ts'
import type { AndroidPhone } from './phone.ts'

// biome-ignore lint/suspicious/noExplicitAny: each method has options of its own
type Answer = (options: any) => unknown
export type Answers = Readonly<Record<string, Readonly<Record<string, Answer>>>>

const done = () => {}

/** What a publisher adds around the services' own kits. */
const kitAnswers = {
  SessionRecording: {
    startWithConfiguration: done,
    setUserIdentity: done,
    setUserProperty: done,
    unsetUserIdentity: done,
    tagScreenName: done,
    occludeRectWithCoordinates: done,
    allowShortBreakForAnotherApp: done,
  },
  sift_plugin: { initialize: done, setUserId: done, unsetUserId: done },
} satisfies Answers

export const kits: readonly InstalledPlugin[] = Object.entries(kitAnswers).map(([name, methods]) => ({
  name,
  methods: Object.keys(methods).map((name) => ({ name, rtype: 'promise' })),
}))

/** A phone's plug-ins, as their Android code answers, with what they keep. */
export function answersOf(phone: AndroidPhone): Answers {
  const preferences = new Map<string, string>()
  const secrets = new Map<string, string>()
  let display = 'prompt'
  return {
    ...kitAnswers,
    App: {
      getInfo: () => ({ name: 'Vixo', id: 'com.malvora.vixo', build: '1000000', version: '1.0.0' }),
      getLaunchUrl: () => phone.launchLink && { url: phone.launchLink },
      minimizeApp: done,
    },
    Device: {
      getInfo: () => ({ manufacturer: 'Google', model: 'Pixel 8', osVersion: '14', androidSDKVersion: 34 }),
      getBatteryInfo: () => ({ batteryLevel: 0.81, isCharging: false }),
    },
    Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    Preferences: {
      get: ({ key }) => ({ value: preferences.get(key) ?? null }),
      set: ({ key, value }) => void preferences.set(key, value),
      remove: ({ key }) => void preferences.delete(key),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: secrets.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void secrets.set(prefixedKey, data),
    },
    CapacitorHttp: { request: answerCall },
    LocalNotifications: {
      checkPermissions: () => ({ display }),
      requestPermissions() {
        display = 'granted'
        return { display }
      },
      createChannel: done,
      cancel: done,
      removeDeliveredNotificationsById: done,
    },
    PushNotifications: { register: () => phone.tell('PushNotifications', 'registration', { value: 'token' }) },
    Badge: { set: done },
    Keyboard: { hide: done },
    Haptics: { impact: done },
    Browser: { open: done },
    InAppBrowser: {
      // It takes a moment until there is something to close.
      async openInWebView() {
        await pause(2000)
        phone.inAppBrowser.push('opened')
      },
      close() {
        if (phone.inAppBrowser.at(-1) !== 'opened') throw new Error('There is no browser to close.')
        phone.inAppBrowser.push('closed')
      },
    },
    FirebaseAnalytics: { logEvent: done },
    FirebaseCrashlytics: { setUserId: done, setCustomKey: done, recordException: done },
    AppsFlyerPlugin: {
      initSDK: done,
      startSDK: done,
      setCustomerUserId: done,
      getAppsFlyerUID: () => ({ uid: '1700000000000-1234567890' }),
      logEvent: done,
    },
    'com.malvora.signal_strength': { getSignalStrength: () => ({ connectionType: 'wifi', wifi: -60 }) },
    BatterySaver: { isInSaveMode: () => ({ value: false }) },
  }
}
