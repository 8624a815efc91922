import { TestClock } from '#core/controller/test-clock.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { json } from '#core/values/index.ts'
import { createSandbox } from '#sandbox'
import { ApiClient } from './api-client.ts'
import { ConnectivityWatcher } from './connectivity-watcher.ts'
import { marketplaceInterceptors } from './marketplace.ts'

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

  readonly #sandbox = createSandbox({ clock: this.clock })
  readonly #surroundings = {
    clock: this.clock,
    fetch: (...call: ConstructorParameters<typeof Request>) => this.#sandbox.fetch(new Request(...call)),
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
      clock: this.clock,
      phone: this.phone,
      store: this.store,
      connectivity: this.connectivity,
      signingSecret: 'local-signing-secret',
      logError: (text) => void this.logged.push(text),
      endSignIn: () => this.#endSignIn(),
    }),
  })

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

  async #endSignIn() {
    if (!(await this.store.read('user', json))) return false
    this.endedSignIns++
    await this.store.remove('user', 'token')
    return true
  }
}
