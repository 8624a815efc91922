import { type Clock, type Release, systemClock } from '#core/controller/lifetime.ts'
import { Listeners } from '#core/controller/listeners.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type AppLogger, consoleLogger } from '#core/logger/app-logger.ts'
import type { ConnectivityKind, Phone } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import { askSurely } from './api-client.ts'

export type NetworkState = 'CONNECTED' | 'DISCONNECTED' | 'LOADING'

interface Surroundings {
  /** An address of the marketplace. */
  readonly address: string
  readonly phone: Pick<Phone, 'connectivity' | 'lifeCycle'>
  readonly logger?: AppLogger
  readonly fetch?: typeof globalThis.fetch
  readonly clock?: Clock
}

const patience = 20_000
const shortestPause = 2_000
const longestPause = 30_000
/** Between two looks while somebody watches closely. */
const shortPause = 3_000

/** The app's one view of whether the marketplace can be reached. */
export class ConnectivityWatcher {
  readonly #address: string
  readonly #phone: Surroundings['phone']
  readonly #logger: AppLogger
  readonly #fetch: typeof globalThis.fetch
  readonly #clock: Clock
  readonly #changes = new Listeners<NetworkState>()
  readonly #news = new Listeners<NetworkState>()
  /** Hears every change of the state. */
  readonly listen = this.#changes.listen
  /**
   * Hears what is worth telling a customer, and what open screens act on: the network is lost, it is back, or it is
   * another one. That it was there from the start is no news.
   */
  readonly listenForNews = this.#news.listen
  readonly #closeWatchers = new Set<object>()
  #state: NetworkState = 'LOADING'
  #kind: ConnectivityKind | null = null
  /** The look under way. One that ends after a newer one began, or after a reply came, has nothing to say any more. */
  #look: object | null = null
  /** Whether the look under way is one to tell about, whatever it finds. */
  #isNews = false
  #pause = shortestPause
  #cancelNextLook: Release = () => {}

  constructor({
    address,
    phone,
    logger = consoleLogger,
    fetch = (...call) => globalThis.fetch(...call),
    clock = systemClock,
  }: Surroundings) {
    this.#address = address
    this.#phone = phone
    this.#logger = logger
    this.#fetch = fetch
    this.#clock = clock
  }

  /** Before the first look has ended it is `LOADING`, which is no reason to keep a customer from anything. */
  get state() {
    return this.#state
  }

  get isConnected() {
    return this.#state === 'CONNECTED'
  }

  get isOffline() {
    return this.#state === 'DISCONNECTED'
  }

  /** Looks for the first time, then keeps watching until the app ends. */
  async start() {
    this.#phone.connectivity.listen((kind) => {
      if (this.#kind === null || this.#kind === kind) return
      this.#logger.info(`ConnectivityWatcher Network Has Changed from ${this.#kind} to ${kind}`)
      this.#isNews = true
      void this.#lookNow()
    })
    this.#phone.lifeCycle.listen((state) => {
      if (state === 'resumed' && this.isOffline) void this.#lookNow()
    })
    await this.#lookNow()
  }

  /** While a customer pays by the minute, the end of an outage is noticed soon. */
  watchClosely(): Release {
    const watcher = {}
    this.#closeWatchers.add(watcher)
    if (this.isOffline) void this.#lookNow()
    return () => void this.#closeWatchers.delete(watcher)
  }

  /** Any reply of the marketplace proves the connection. */
  noteReply() {
    if (this.#look || !this.isConnected) this.#conclude('CONNECTED')
  }

  /** A call without an answer is a reason to look. */
  noteSilence() {
    if (this.isConnected && !this.#look) void this.#lookNow()
  }

  async #lookNow() {
    const look = {}
    this.#look = look
    this.#cancelNextLook()
    this.#kind = await this.#phone.connectivity.kind().catch(() => 'other' as const)
    const isReached = this.#kind !== 'none' && (await this.#isAnswered())
    if (this.#look !== look) return
    this.#logger.info(`ConnectivityWatcher ${isReached ? 'Success' : 'Failed'} PING connectivity`)
    this.#conclude(isReached ? 'CONNECTED' : 'DISCONNECTED')
  }

  /** Any answer will do, also one that the browser hides from this page. Android hides a refused HEAD altogether. */
  async #isAnswered() {
    const look = new AbortController()
    const ask = () => this.#fetch(this.#address, { mode: 'no-cors', cache: 'no-store', signal: look.signal })
    const isAnswered = !!(await within(patience, askSurely(ask, this.#clock), this.#clock).catch(() => false))
    // Browsers have few connections to a server: looks that wait for ever would leave none for the answer.
    look.abort()
    return isAnswered
  }

  #conclude(state: NetworkState) {
    const before = this.#state
    const isNews = before === 'LOADING' ? state === 'DISCONNECTED' : this.#isNews || state !== before
    this.#state = state
    this.#look = null
    this.#isNews = false
    this.#cancelNextLook()
    if (state === 'CONNECTED') {
      this.#pause = shortestPause
    } else {
      const pause = this.#closeWatchers.size > 0 ? Math.min(this.#pause, shortPause) : this.#pause
      this.#cancelNextLook = this.#clock.after(pause, () => void this.#lookNow())
      this.#pause = Math.min(this.#pause * 2, longestPause)
    }
    if (state !== before) this.#changes.tell(state)
    if (isNews) this.#news.tell(state)
  }
}

export const connectivityWatcher = new Token<ConnectivityWatcher>('ConnectivityWatcher')
