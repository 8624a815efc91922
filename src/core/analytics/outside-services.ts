import type { Clock } from '#core/controller/index.ts'
import type { ApiClient, LogWriter } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import { Attribution } from './attribution.ts'
import { Identity } from './identity.ts'
import type { MessagingClient } from './messaging-client.ts'
import { openPhoneServices, type PhoneServices } from './phone-services.ts'
import { ProductAnalytics } from './product-analytics.ts'
import { quietly } from './quietly.ts'
import { SentryReports } from './sentry-reports.ts'

/** How the configuration introduces the app to them. */
interface Settings {
  readonly analytics: {
    readonly mixpanelNewInstanceToken: string
    readonly sentryDSN: string
    readonly uxCamKey: string
    readonly enableEmailTracking: boolean
  }
  readonly appsFlyer: { readonly androidAppId: string; readonly iOSAppId: string; readonly devKey: string }
  readonly sift: { readonly accountId: string; readonly beaconKey: string }
}

export interface Surroundings {
  readonly environment: string
  readonly settings: Settings
  readonly productAnalyticsURL: string
  /** Takes in a browser what a phone tells its services. */
  readonly phoneServicesURL: string
  readonly phone: Phone
  /** The marketplace. */
  readonly api: ApiClient
  /** The marketplace's log. */
  readonly log: Pick<LogWriter, 'logInformation'>
  /** Tells by which address this device is seen. */
  readonly geoIp: ApiClient
  readonly messaging: MessagingClient
  readonly clock: Clock
}

export interface OutsideServices extends PhoneServices {
  readonly productAnalytics: ProductAnalytics
  readonly errors: SentryReports
  readonly identity: Identity
}

/** Makes the clients and lets them start, each for itself: the app does without those that fail. */
export async function openOutsideServices(surroundings: Surroundings): Promise<OutsideServices> {
  const { environment, settings, phone } = surroundings
  const [phoneServices, version] = await Promise.all([
    openPhoneServices(phone.name, surroundings.phoneServicesURL),
    phone.appInfo().then(
      (info) => info.version,
      () => '',
    ),
  ])
  const { recorder, fraudDetection } = phoneServices
  const { mixpanelNewInstanceToken: token, sentryDSN, uxCamKey, enableEmailTracking } = settings.analytics

  const productAnalytics = new ProductAnalytics(
    { address: surroundings.productAnalyticsURL, token },
    { platform: phone.name, $lib_version: version },
  )
  const errors = new SentryReports(sentryDSN, environment)
  const attribution = new Attribution(phoneServices, surroundings)
  if (!phoneServices.areStarted) {
    void quietly('fraudDetection', () =>
      fraudDetection.initialize({ accountId: settings.sift.accountId, beaconKey: settings.sift.beaconKey }),
    )
    if (phone.name === 'ios') void quietly('sessionRecording', () => recorder.optIntoSchematicRecordings())
    void quietly('sessionRecording', () =>
      recorder.startWithConfiguration({ userAppKey: uxCamKey, enableAutomaticScreenNameTagging: false }),
    )
  }

  const identity = new Identity({
    ...surroundings,
    productAnalytics,
    errors,
    recorder,
    fraudDetection,
    attribution,
    isEmailRecorded: enableEmailTracking,
  })
  return { ...phoneServices, productAnalytics, errors, identity }
}
