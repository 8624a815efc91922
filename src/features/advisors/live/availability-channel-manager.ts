import type { Clock, Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { ApiClient, LogWriter } from '#core/network/index.ts'
import { type RealTime, type RealTimeConnection, tokensPerSecond } from '#core/realtime/index.ts'
import { getClientUuid, type SecuredStore } from '#core/storage/index.ts'
import {
  type AvailabilityChannels,
  AvailabilityModel,
  RealtimeAvailabilityPayload,
  RTAdvisorAvailability,
} from '#data/models/advisor-availability.ts'
import type { Listing } from '#data/models/listing.ts'

interface Surroundings {
  readonly api: ApiClient
  readonly realTime: RealTime
  readonly store: SecuredStore
  readonly log: Pick<LogWriter, 'logError'>
  readonly clock: Clock
}

/** Channels that the marketplace has named for some advisors. */
interface Registration {
  readonly advisorIds: readonly number[]
  readonly channels: readonly string[]
  readonly connection: RealTimeConnection
}

const pauseAfterFailure = 10_000
const lookBack = 60n * tokensPerSecond

/** Hears how advisors come and go, for all screens together: each follows its own, whatever the others do. */
export class AvailabilityChannelManager {
  readonly #surroundings: Surroundings
  readonly #watchers = new Set<AvailabilityWatcher>()
  /** By their keys: usually the marketplace hands out the same ones every time. */
  readonly #connections = new Map<string, RealTimeConnection>()
  #registrations: readonly Registration[] = []
  #aligning: Promise<void> = Promise.resolve()
  #cancelRetry: Release = () => {}
  /** Who is subscribed to only now may have come or gone since their listings were loaded. */
  #isLate = false

  constructor(surroundings: Surroundings) {
    this.#surroundings = surroundings
  }

  /**
   * `onChange` is called whenever an advisor that the watcher follows comes or goes, `onMissed` when some may have done so
   * unheard, as during a long sleep: load them anew.
   */
  createWatcher(onChange: (change: RTAdvisorAvailability) => void, onMissed: () => void): AvailabilityWatcher {
    const watcher = new AvailabilityWatcher(onChange, onMissed, () => {
      if (watcher.advisorIds.size > 0) this.#watchers.add(watcher)
      else this.#watchers.delete(watcher)
      this.#align()
    })
    return watcher
  }

  get #watchedIds(): ReadonlySet<number> {
    return new Set([...this.#watchers].flatMap(({ advisorIds }) => [...advisorIds]))
  }

  /** Brings the subscriptions in line with what is watched by now. */
  #align() {
    this.#cancelRetry()
    this.#aligning = this.#aligning.then(async () => {
      try {
        const covered = new Set(this.#registrations.flatMap(({ advisorIds }) => advisorIds))
        const uncovered = [...this.#watchedIds].filter((id) => !covered.has(id))
        if (uncovered.length > 0) await this.#register(uncovered)
        if (this.#isLate) this.#tellMissed(uncovered)
        this.#isLate = false
      } catch (error) {
        this.#logRealtimeError(error)
        this.#retryLater()
      }
      // Only now: a list that was loaded again mostly shows the same advisors, and their connection stays.
      const watched = this.#watchedIds
      this.#release(({ advisorIds }) => !advisorIds.some((id) => watched.has(id)))
    })
  }

  #retryLater() {
    this.#isLate = true
    this.#cancelRetry = this.#surroundings.clock.after(pauseAfterFailure, () => this.#align())
  }

  async #register(advisorIds: readonly number[]) {
    const { api } = this.#surroundings
    const ids = advisorIds.map(String)
    const reply = await api.post('availability-channels', ids, AvailabilityModel, { isRepeatable: true })
    const channels = reply.channelNames
    if (!channels) throw new Error('The marketplace names no channels.')
    const connection = await this.#connectionWith(reply)
    // Advisors may have come or gone since the screen's listings were loaded. What is heard twice does no harm: it comes in
    // order, and the newest event of an advisor counts.
    connection.subscribe(channels, { since: (await connection.now()) - lookBack })
    this.#registrations = [...this.#registrations, { advisorIds, channels, connection }]
  }

  async #connectionWith({ subscribeKey, publishKey, authKey }: AvailabilityChannels) {
    if (!subscribeKey) throw new Error('The marketplace gives no key to subscribe with.')
    const name = JSON.stringify([subscribeKey, publishKey, authKey])
    const known = this.#connections.get(name)
    if (known) return known
    const userId = await getClientUuid(this.#surroundings.store)
    const isOurs = (registration: Registration) => registration.connection === connection
    let hasLogged = false
    const connection = await this.#surroundings.realTime.connect(
      { subscribeKey, publishKey, authKey, userId },
      {
        onEvent: ({ kind, payload }) => {
          if (kind !== 'message') return
          try {
            this.#hear(payload)
          } catch (error) {
            // Where events have changed their form, one after the other can't be read.
            if (!hasLogged) this.#logRealtimeError(error)
            hasLogged = true
          }
        },
        onMissed: () => this.#tellMissed(this.#registrations.filter(isOurs).flatMap(({ advisorIds }) => advisorIds)),
        onRefused: () => {
          // Keys expire: the marketplace has new ones.
          this.#release(isOurs)
          this.#retryLater()
        },
      },
    )
    this.#connections.set(name, connection)
    return connection
  }

  #release(isOver: (registration: Registration) => boolean) {
    const over = this.#registrations.filter(isOver)
    if (over.length === 0) return
    this.#registrations = this.#registrations.filter((registration) => !over.includes(registration))
    for (const [name, connection] of this.#connections) {
      const channelsOf = (registrations: readonly Registration[]) =>
        registrations.flatMap((registration) => (registration.connection === connection ? registration.channels : []))
      const needed = new Set(channelsOf(this.#registrations))
      const channels = channelsOf(over).filter((channel) => !needed.has(channel))
      if (needed.size === 0) {
        this.#connections.delete(name)
        connection.close()
      } else if (channels.length > 0) connection.unsubscribe(channels)
    }
  }

  #hear(message: unknown) {
    const { advisorId, availability } = RealtimeAvailabilityPayload.fromJson(message)
    if (advisorId === null || !availability) throw new Error('An event names no advisor or no availability.')
    const change = new RTAdvisorAvailability({ advisorId, availability })
    for (const watcher of [...this.#watchers]) if (watcher.advisorIds.has(advisorId)) watcher.onChange(change)
  }

  #tellMissed(advisorIds: readonly number[]) {
    for (const watcher of [...this.#watchers])
      if (advisorIds.some((id) => watcher.advisorIds.has(id))) watcher.onMissed()
  }

  #logRealtimeError(error: unknown) {
    this.#surroundings.log.logError(`Realtime Logger Error Key ${error}`)
  }
}

/** One screen's view of the advisors that it shows. Its controller owns it: `lifetime.own(manager.createWatcher(…))`. */
export class AvailabilityWatcher {
  #advisorIds: ReadonlySet<number> = new Set()
  #isClosed = false

  constructor(
    readonly onChange: (change: RTAdvisorAvailability) => void,
    readonly onMissed: () => void,
    private readonly tell: () => void,
  ) {}

  get advisorIds() {
    return this.#advisorIds
  }

  /** Follows the advisors of these listings from now on, and no others. */
  watchListingsAvailability(listings: readonly Listing[]) {
    if (this.#isClosed) return
    this.#advisorIds = new Set(listings.flatMap(({ advisor }) => advisor?.id ?? []))
    this.tell()
  }

  /** Follows nobody for a while. */
  stop() {
    this.watchListingsAvailability([])
  }

  close() {
    this.stop()
    this.#isClosed = true
  }
}

/** The listings after an advisor has come or gone. Those of others stay the same objects, so their cards stay as drawn. */
export function applyListingAvailability(
  listings: readonly Listing[],
  { advisorId, availability }: RTAdvisorAvailability,
): readonly Listing[] {
  return listings.map((listing) =>
    listing.advisor?.id === advisorId ? listing.withAvailability(availability) : listing,
  )
}

export const availabilityChannelManager = new Token<AvailabilityChannelManager>('AvailabilityChannelManager')
