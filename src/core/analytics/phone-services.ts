import { importInReach, type PlatformName } from '#core/platform/index.ts'
import type { CrashReports } from './crash-reports.ts'

/** Records what happens on the screen. */
export interface Recorder {
  optIntoSchematicRecordings(): Promise<unknown>
  startWithConfiguration(options: { userAppKey: string; enableAutomaticScreenNameTagging: boolean }): Promise<unknown>
  setUserIdentity(identity: { userId: string }): Promise<unknown>
  setUserProperty(property: { key: string; value: string }): Promise<unknown>
  /** What is recorded from now on is nobody's. */
  unsetUserIdentity(): Promise<unknown>
  tagScreenName(name: { key: string }): Promise<unknown>
  occludeRectWithCoordinates(area: { x0: number; y0: number; x1: number; y1: number }): Promise<unknown>
  allowShortBreakForAnotherApp(isAllowed: { key: boolean }): Promise<unknown>
}

/** Watches how the phone is used, so that the marketplace can tell thieves from customers. */
export interface FraudDetection {
  initialize(account: { accountId: string; beaconKey: string }): Promise<unknown>
  setUserId(user: { userId: string }): Promise<unknown>
  unsetUserId(): Promise<unknown>
}

/** Finds out which campaign brought a customer. */
export interface AttributionClient {
  initialize(options: {
    devKey: string
    appId: string
    isDebug: boolean
    /** How many seconds it waits for the customer's answer to the tracking question. */
    waitForTrackingAnswer: number
  }): Promise<unknown>
  waitForCustomerUserId(options: { wait: boolean }): Promise<unknown>
  setCustomerUserId(user: { userId: string }): Promise<unknown>
  unsetCustomerUserId(): Promise<unknown>
  /** Gives the service's name for this installation. */
  start(): Promise<{ installationId: string }>
  logEvent(event: { eventName: string; eventValues: Readonly<Record<string, unknown>> | null }): Promise<unknown>
}

export interface MobileAnalytics {
  logEvent(event: { name: string }): Promise<unknown>
}

/** Whether the customer may be recognised in the apps of other companies. Only iOS asks. */
export interface TrackingConsent {
  /** Asks a customer who hasn't answered yet. */
  ask(): Promise<{ isGiven: boolean }>
  /** Empty where the phone has none to give. */
  advertisingId(): Promise<{ id: string }>
}

/** Outside services whose clients exist only on phones. Each takes its calls as a phone's plug-in does. */
export interface PhoneServices {
  /** They have been started for an earlier document of this run, and go on. */
  readonly areStarted: boolean
  readonly recorder: Recorder
  readonly fraudDetection: FraudDetection
  readonly attribution: AttributionClient
  readonly mobileAnalytics: MobileAnalytics
  readonly trackingConsent: TrackingConsent
  /** Hears of crashes that end the app before its own code can report them. Browsers have no such thing. */
  readonly crashes?: CrashReports
}

/** The services themselves on a phone. In a browser each call is posted to `address`, where it can be looked at. */
export async function openPhoneServices(platform: PlatformName, address: string): Promise<PhoneServices> {
  if (platform === 'unknown') {
    const { localPhoneServices } = await importInReach(() => import('./local-phone-services.ts'))
    return localPhoneServices(address)
  }
  const { nativePhoneServices } = await import('./native-phone-services.ts')
  return nativePhoneServices(platform)
}
