import type { Mixpanel } from 'mixpanel-browser'
import mixpanel from 'mixpanel-browser/src/loaders/loader-module-core'
import { quietly } from './quietly.ts'

interface Settings {
  readonly address: string
  readonly token: string
}

/** What every event says about the app. */
interface BaseProperties {
  readonly platform: string
  readonly $lib_version: string
}

/** Addresses hold what customers have searched for, and what came along with a link: they are kept to ourselves. */
const discretion = {
  property_blacklist: ['$current_url', '$referrer', '$referring_domain'],
  save_referrer: false,
  track_marketing: false,
}

/** The product-analytics service. Its client sends events in batches, and what is left of them when the page is hidden. */
export class ProductAnalytics {
  readonly #client: Mixpanel
  readonly #base
  #last: Promise<void> = Promise.resolve()

  constructor({ address, token }: Settings, base: BaseProperties) {
    this.#client = mixpanel.init(token, { ...discretion, api_host: address, persistence: 'localStorage' }, 'vixo')
    this.#base = { mp_lib: 'web', ...base, app_type: 'consumer_app' }
  }

  trackEvent(name: string, properties?: Readonly<Record<string, unknown>>) {
    if (!name.trim()) throw new TypeError('`track` failed: eventName cannot be blank')
    const event = { ...properties, ...this.#base }
    this.#inTurn('trackEvent', () => new Promise((taken) => this.#client.track(name, event, taken)))
  }

  /** By which the service knows whoever uses the app now. */
  get distinctId(): string {
    return this.#client.get_distinct_id()
  }

  identify(userId: string) {
    this.#inTurn('identify', () => this.#client.identify(userId))
  }

  /** From now on there is a new visitor. */
  reset() {
    this.#inTurn('reset', () => this.#client.reset())
  }

  /** Left alone, the client brings events that come together into any order. */
  #inTurn(name: string, work: () => unknown) {
    this.#last = this.#last.then(() => quietly(name, work))
  }
}
