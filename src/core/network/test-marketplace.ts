import { analytics } from '#core/analytics/analytics.ts'
import { TestClock } from '#core/controller/test-clock.ts'
import { ServiceLocator } from '#core/locator/service-locator.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { customerKeys, SecuredStore, securedStore } from '#core/storage/index.ts'
import { clock, MarketplaceClock } from '#core/timing/index.ts'
import { json } from '#core/values/index.ts'
import { createSandbox } from '#sandbox'
import { ApiClient, apiClient, geoIpClient } from './api-client.ts'
import { ConnectivityWatcher, connectivityWatcher } from './connectivity-watcher.ts'
import { GraphqlClient, graphqlClient } from './graphql-client.ts'
import { type LogWriter, logWriter } from './log-writer.ts'
import { identification, marketplaceInterceptors } from './marketplace.ts'

const address = 'http://localhost/api/'

/** The local marketplace in the test's own process, and an app's way to it. Time is the test's. */
export class TestMarketplace {
  readonly clock = new TestClock()
  readonly phone = new TestPhone()
  readonly store = new SecuredStore(this.phone.vault)
  /** What the app wrote to the marketplace's log. */
  readonly logged: string[] = []
  /** What reached the report of unexpected errors. */
  readonly reported: unknown[] = []
  /** How often the marketplace ended a customer's sign-in. */
  endedSignIns = 0

  /** What the app told the product-analytics service: each event's name and properties. */
  readonly events: [name: string, properties?: Readonly<Record<string, unknown>>][] = []

  readonly #sandbox = createSandbox({ clock: this.clock })
  /** How much the phone's clock is fast. */
  phoneIsAhead = 0
  readonly #appClock = new MarketplaceClock({
    now: () => this.clock.now() + this.phoneIsAhead,
    after: (ms, run) => this.clock.after(ms, run),
    every: (ms, run) => this.clock.every(ms, run),
  })
  readonly #surroundings = {
    clock: this.clock,
    fetch: async (...call: ConstructorParameters<typeof Request>) => {
      const reply = await this.#sandbox.fetch(new Request(...call))
      reply.headers.set('date', new Date(this.clock.now()).toUTCString())
      return reply
    },
  }
  readonly connectivity = new ConnectivityWatcher({
    address,
    phone: this.phone,
    logger: { info: () => {}, error: () => {} },
    ...this.#surroundings,
  })
  readonly api = new ApiClient(address, {
    ...this.#surroundings,
    report: (error) => void this.reported.push(error),
    interceptors: marketplaceInterceptors({
      clock: this.#appClock,
      phone: this.phone,
      store: this.store,
      connectivity: this.connectivity,
      signingSecret: 'local-signing-secret',
      logError: (text) => void this.logged.push(text),
      endSignIn: () => this.endSignIn(),
    }),
  })

  /** Makes services as the app does: `services.load(register…)`, then `services.get(…)`. */
  readonly services = new ServiceLocator()

  constructor() {
    const { services } = this
    services.lazySingleton(apiClient, () => this.api)
    services.lazySingleton(geoIpClient, () => this.api)
    services.lazySingleton(graphqlClient, () => {
      const surroundings = { ...this.#surroundings, interceptors: identification(this.store, this.phone) }
      return new GraphqlClient(new ApiClient(address, surroundings))
    })
    services.lazySingleton(connectivityWatcher, () => this.connectivity)
    services.lazySingleton(securedStore, () => this.store)
    services.lazySingleton(clock, () => this.#appClock)
    services.lazySingleton(logWriter, () => ({ logError: (text) => void this.logged.push(text) }) as LogWriter)
    services.lazySingleton(analytics, () => ({ trackEvent: (...event) => void this.events.push(event) }))
  }

  /** For clients of outside services, which call the global one. */
  get fetch() {
    return this.#surroundings.fetch
  }

  /** What a person does on the marketplace's page. */
  get control() {
    return this.#sandbox.control
  }

  /** Lets a customer be signed in from before. */
  async signIn(email?: string) {
    const { identifier, user } = this.control.signIn(email)
    await this.store.put('token', identifier)
    await this.store.put('user', user)
    return user
  }

  /** Lets a visitor have the phone, as before anybody has signed in. */
  beVisitor() {
    return this.store.remove(...customerKeys)
  }

  /** What the app does when the marketplace has ended the sign-in. */
  endSignIn = async () => {
    if (!(await this.store.read('user', json))) return false
    this.endedSignIns++
    await this.store.remove('user', 'token')
    return true
  }
}
