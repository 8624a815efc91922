import type PubNub from 'pubnub'
import { type Clock, Lifetime, raiseLater } from '#core/controller/lifetime.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import { eventsOf, listenerOf, type MessageAction, type RealTimeEvent } from './events.ts'
import { answered, RealTimeError } from './real-time-error.ts'
import type { TimeToken } from './time-token.ts'

export interface RealTimeListener {
  /** Each event comes once, those of a channel in order. */
  onEvent(event: RealTimeEvent): void
  /** More may have happened than the service keeps for who was away: what must be complete has to be loaded anew. */
  onMissed(): void
  /** The service takes the keys no longer. */
  onRefused?(): void
}

interface Surroundings {
  readonly phone: Pick<Phone, 'lifeCycle'>
  readonly connectivity: Pick<ConnectivityWatcher, 'listenForNews'>
  readonly clock: Clock
  /** How long a client that gave up rests until it is told to try again. */
  readonly pause: number
  /** In ms. Without it, silence is nothing to worry about. */
  readonly longestSilence?: number
}

/** The service keeps 100 events of a channel for up to 20 minutes. Within this time it surely has them all. */
const surelyKept = 5 * 60_000
const mostKnownEvents = 1000
/** The service gives no more at a time where it adds what is attached to messages. */
const historyPage = 25

/** Channels under one set of keys. It comes back by itself after any outage. */
export class RealTimeConnection {
  readonly #client: PubNub
  readonly #listener: RealTimeListener
  readonly #surroundings: Surroundings
  readonly #lifetime: Lifetime
  /** A request that is cut off is repeated, and then answers with the same events. */
  readonly #known = new Set<string>()
  /** From where to go on. The client itself forgets it when it is interrupted while it comes back. */
  #position: TimeToken | null = null
  #isAsleep = false
  #awaySince: number | null = null
  #hasGivenUp = false
  #isStartingOver = false
  #cancelNextTry = () => {}
  #stopListening = () => {}

  constructor(client: PubNub, listener: RealTimeListener, surroundings: Surroundings) {
    this.#client = client
    this.#listener = listener
    this.#surroundings = surroundings
    this.#lifetime = new Lifetime(surroundings.clock)
    const { phone, connectivity } = surroundings
    this.#lifetime.onClose(
      phone.lifeCycle.listen((state) => {
        this.#isAsleep = state === 'paused'
        if (this.#isAsleep) this.#noteAbsence()
        else this.#startOver()
      }),
    )
    this.#lifetime.onClose(
      connectivity.listenForNews((state) => (state === 'CONNECTED' ? this.#startOver() : this.#noteAbsence())),
    )
    client.addListener({
      ...listenerOf((event) => this.#hear(event)),
      status: (status) => this.#follow(status),
    })
  }

  /** Hears these channels from now on, or from an earlier moment that the service still keeps. */
  subscribe(channels: readonly string[], { since, withPresence }: { since?: TimeToken; withPresence?: boolean } = {}) {
    // The client would begin again, and never end.
    if (this.#lifetime.isClosed) return
    this.#listenOut()
    const all = withPresence ? channels.flatMap((channel) => [channel, `${channel}-pnpres`]) : [...channels]
    if (since === undefined) return this.#client.subscribe({ channels: all })
    // All channels share one position: it may only go back, and then everything since is told again.
    if (this.#position === null || since < this.#position) this.#position = since
    this.#known.clear()
    this.#client.subscribe({ channels: all, timetoken: String(this.#position) })
  }

  unsubscribe(channels: readonly string[]) {
    this.#client.unsubscribe({ channels: [...channels] })
  }

  /** The service's own time. */
  async now(): Promise<TimeToken> {
    return BigInt((await answered(this.#client.time())).timetoken)
  }

  /** Sends a message, once: whether and when to repeat it is up to the caller. What isn't kept never stands in the history. */
  async publish(channel: string, message: object, { isKept = true } = {}): Promise<TimeToken> {
    // In the address, where the client would put it, servers on the way could log it.
    const sending = { channel, message: message as PubNub.Payload, storeInHistory: isKept, sendByPost: true }
    return BigInt((await answered(this.#client.publish(sending))).timetoken)
  }

  /** The kept messages of a channel that were sent after `token`, oldest first, each followed by its actions. */
  async fetchHistory(channel: string, after: TimeToken): Promise<RealTimeEvent[]> {
    const range = { channels: [channel], count: historyPage, includeMessageActions: true, end: String(after + 1n) }
    const events: RealTimeEvent[] = []
    let start: string | undefined
    for (;;) {
      const { channels } = await answered(this.#client.fetchMessages({ ...range, start }))
      const page = channels[channel] ?? []
      events.unshift(...page.flatMap((message) => eventsOf(channel, message)))
      if (page.length < historyPage) return events
      start = String(page[0]!.timetoken)
    }
  }

  /** Marks a message for everybody on the channel. One that bears the mark already is fine, too. */
  async addAction(channel: string, messageToken: TimeToken, action: MessageAction) {
    try {
      await answered(this.#client.addMessageAction({ channel, messageTimetoken: String(messageToken), action }))
    } catch (error) {
      if (!(error instanceof RealTimeError && error.status === 409)) throw error
    }
  }

  /** Tells the others on a channel about this app. Answers what they see. */
  async setPresenceState(channel: string, state: object): Promise<unknown> {
    const reply = await answered(this.#client.setState({ channels: [channel], state: state as PubNub.Payload }))
    return 'state' in reply ? reply.state : null
  }

  /** Leaves all channels. */
  close() {
    this.#lifetime.close()
    this.#client.destroy()
  }

  #hear(event: RealTimeEvent) {
    this.#listenOut()
    this.#position = event.token
    const name = `${event.kind} ${event.channel} ${event.token}`
    if (this.#known.has(name)) return
    this.#known.add(name)
    if (this.#known.size > mostKnownEvents) this.#known.delete(this.#known.values().next().value!)
    try {
      this.#listener.onEvent(event)
    } catch (error) {
      // The client would drop all that came together with it.
      raiseLater(error)
    }
  }

  #follow({ category, error, currentTimetoken }: PubNub.StatusEvent) {
    if (currentTimetoken) this.#position = BigInt(currentTimetoken)
    if (this.#isStartingOver) return
    this.#listenOut()
    this.#cancelNextTry()
    if (category === 'PNConnectedCategory') this.#return()
    if (category !== 'PNConnectionErrorCategory' && category !== 'PNDisconnectedUnexpectedlyCategory') return
    this.#hasGivenUp = true
    this.#cancelNextTry = this.#lifetime.after(this.#surroundings.pause, () => this.#reconnect())
    if (error === 'PNAccessDeniedCategory') this.#listener.onRefused?.()
  }

  #noteAbsence() {
    this.#awaySince ??= this.#surroundings.clock.now()
  }

  #return() {
    const now = this.#surroundings.clock.now()
    const hasMissed = this.#hasGivenUp || (this.#awaySince !== null && now - this.#awaySince > surelyKept)
    this.#hasGivenUp = false
    this.#awaySince = this.#isAsleep ? now : null
    if (hasMissed) this.#listener.onMissed()
  }

  /** A request that was sent before the phone slept, into another network or long ago may never be answered. */
  #startOver() {
    this.#listenOut()
    this.#isStartingOver = true
    this.#client.disconnect(true)
    this.#isStartingOver = false
    this.#reconnect()
  }

  #listenOut() {
    const { longestSilence } = this.#surroundings
    this.#stopListening()
    if (!longestSilence) return
    this.#stopListening = this.#lifetime.after(longestSilence, () => {
      this.#startOver()
      // Some networks never let such a request through.
      this.#listener.onMissed()
    })
  }

  #reconnect() {
    this.#client.reconnect(this.#position === null ? {} : { timetoken: String(this.#position) })
  }
}
