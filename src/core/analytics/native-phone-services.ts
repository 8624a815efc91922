import { registerPlugin } from '@capacitor/core'
import { AdvertisingId } from '@capacitor-community/advertising-id'
import { FirebaseCrashlytics } from '@capacitor-firebase/crashlytics'
import { defaultStackParser } from '@sentry/react'
import { AppsFlyer } from 'appsflyer-capacitor-plugin'
import { isFirstInRun } from '#core/platform/run.ts'
import type { CrashReports } from './crash-reports.ts'
import type {
  AttributionClient,
  FraudDetection,
  MobileAnalytics,
  PhoneServices,
  Recorder,
  TrackingConsent,
} from './phone-services.ts'

// Nobody publishes these two for this kind of app: whoever has the services' own kits adds them to the Android and iOS
// projects. Until then each call fails, and leaves a line in the console.
const recorder = registerPlugin<Recorder>('SessionRecording')
const fraudDetection = registerPlugin<FraudDetection>('sift_plugin')
// Its package would bring a browser's version along, and with it a whole library.
const mobileAnalytics = registerPlugin<MobileAnalytics>('FirebaseAnalytics')

const attribution: AttributionClient = {
  initialize: ({ devKey, appId, isDebug, waitForTrackingAnswer }) =>
    AppsFlyer.initSDK({
      devKey,
      appID: appId,
      isDebug,
      waitForATTUserAuthorization: waitForTrackingAnswer,
      registerConversionListener: false,
      registerOnAppOpenAttribution: false,
      manualStart: true,
    }),
  // Started by hand, it waits in any case.
  waitForCustomerUserId: async () => {},
  setCustomerUserId: ({ userId }) => AppsFlyer.setCustomerUserId({ cuid: userId }),
  // It refuses an empty one, and tells nobody.
  unsetCustomerUserId: () => AppsFlyer.setCustomerUserId({ cuid: 'visitor' }),
  async start() {
    await AppsFlyer.startSDK()
    return { installationId: (await AppsFlyer.getAppsFlyerUID()).uid }
  },
  logEvent: ({ eventName, eventValues }) => AppsFlyer.logEvent({ eventName, eventValue: eventValues ?? {} }),
}

const iosTrackingConsent: TrackingConsent = {
  async ask() {
    const { status } = await AdvertisingId.getAdvertisingStatus()
    const answer = status === 'Not Determined' ? (await AdvertisingId.requestTracking()).value : status
    return { isGiven: answer === 'Authorized' }
  },
  advertisingId: () => AdvertisingId.getAdvertisingId(),
}

const androidTrackingConsent: TrackingConsent = {
  ask: async () => ({ isGiven: true }),
  advertisingId: async () => ({ id: '' }),
}

const crashes: CrashReports = {
  async record({ error, userId, keys }) {
    await FirebaseCrashlytics.setUserId({ userId })
    for (const [key, value] of Object.entries(keys))
      await FirebaseCrashlytics.setCustomKey({ key, value, type: 'string' })
    const frames = defaultStackParser((error instanceof Error && error.stack) || '')
    await FirebaseCrashlytics.recordException({
      message: String(error),
      stacktrace: frames
        .reverse()
        .map((frame) => ({ fileName: frame.filename, functionName: frame.function, lineNumber: frame.lineno })),
    })
  },
}

export const nativePhoneServices = (platform: 'android' | 'ios'): PhoneServices => ({
  areStarted: !isFirstInRun('start of outside services'),
  recorder,
  fraudDetection,
  attribution,
  mobileAnalytics,
  trackingConsent: platform === 'ios' ? iosTrackingConsent : androidTrackingConsent,
  crashes,
})
