import type { Mixpanel } from 'mixpanel-browser'
import type { Phone } from '#core/platform/index.ts'
import type { Analytics } from './analytics.ts'

interface Settings {
  readonly address: string
  readonly token: string
}

type Job = (client: Mixpanel, base: Readonly<Record<string, string>>) => void

/** Tells the product-analytics service. Its client loads on its own; what is tracked before waits for it, in order. */
export class ProductAnalytics implements Analytics {
  readonly #waiting: Job[] = []
  #do: (job: Job) => void = (job) => this.#waiting.push(job)

  constructor(
    private readonly settings: Settings,
    private readonly phone: Phone,
  ) {}

  async start() {
    const [{ default: mixpanel }, { version }] = await Promise.all([
      import('mixpanel-browser/src/loaders/loader-module-core'),
      this.phone.appInfo(),
    ])
    const client = mixpanel.init(
      this.settings.token,
      { api_host: this.settings.address, persistence: 'localStorage' },
      'vixo',
    )
    const base = { mp_lib: 'web', platform: this.phone.name, $lib_version: version, app_type: 'consumer_app' }
    this.#do = (job) => job(client, base)
    for (const job of this.#waiting.splice(0)) job(client, base)
  }

  trackEvent(name: string, properties?: Readonly<Record<string, unknown>>) {
    this.#do((client, base) => {
      try {
        client.track(name, { ...properties, ...base })
      } catch (error) {
        console.error(`\`trackEvent\` threw an error: ${error}.`)
      }
    })
  }
}
