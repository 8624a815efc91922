import { type ApiClient, path } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import { remember } from '#core/platform/remember.ts'
import type { AttributionClient, PhoneServices, TrackingConsent } from './phone-services.ts'
import { quietly } from './quietly.ts'

interface Surroundings {
  readonly settings: {
    readonly appsFlyer: { readonly androidAppId: string; readonly iOSAppId: string; readonly devKey: string }
  }
  readonly phone: Phone
  readonly api: ApiClient
  readonly geoIp: ApiClient
}

/** Lets the attribution service and the marketplace know which device a customer came with. */
export class Attribution {
  readonly #client: AttributionClient
  readonly #consent: TrackingConsent
  readonly #surroundings: Surroundings
  /** The client refuses a second start while the first is under way. */
  readonly #start = remember(async () => (await this.#client.start()).installationId)
  /** The client takes nothing before it has its options. */
  readonly #isReady: Promise<void>

  constructor({ areStarted, attribution, trackingConsent }: PhoneServices, surroundings: Surroundings) {
    this.#client = attribution
    this.#consent = trackingConsent
    this.#surroundings = surroundings
    const { phone, settings } = surroundings
    const { devKey, androidAppId, iOSAppId } = settings.appsFlyer
    const appId = { android: androidAppId, ios: iOSAppId, unknown: '' }[phone.name]
    this.#isReady = quietly('attribution', async () => {
      if (areStarted) return
      await attribution.initialize({ devKey, appId, isDebug: false, waitForTrackingAnswer: 50 })
      await attribution.waitForCustomerUserId({ wait: true })
    })
  }

  /** Whether the customer allows it. It takes as long as they think about it. */
  async askForConsent() {
    return (await this.#consent.ask()).isGiven
  }

  /** Gives the service's name for this installation. */
  async start(userId?: string) {
    await this.#isReady
    if (userId) await this.#client.setCustomerUserId({ userId })
    return this.#start()
  }

  async forgetUser() {
    await this.#isReady
    await this.#client.unsetCustomerUserId()
  }

  async postAttributionDevice(userId: string, installationId: string) {
    const { phone, api } = this.#surroundings
    const [{ id }, { packageName }, ip] = await Promise.all([
      this.#consent.advertisingId(),
      phone.appInfo(),
      this.#publicIpOrEmpty(),
    ])
    await api.post(path`tracking/appsflyer-devices`, {
      idfa: id,
      bundle_id: packageName || 'com.malvora.vixo',
      UserID: userId,
      appsflyer_id: installationId,
      ip,
    })
  }

  async #publicIpOrEmpty() {
    try {
      const { query } = Object((await this.#surroundings.geoIp.get(path`json`)).body) as { query?: unknown }
      return typeof query === 'string' ? query : ''
    } catch (error) {
      console.error(`The public address can't be found: ${error}.`)
      return ''
    }
  }
}
