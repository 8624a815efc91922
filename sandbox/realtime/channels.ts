import type { Clock } from '../clock.ts'

/** Kinds of event as they travel; a plain message carries none. */
export const eventKind = { message: undefined, signal: 1, action: 3 } as const

export interface Sending {
  channel: string
  payload: unknown
  kind?: (typeof eventKind)[keyof typeof eventKind]
  sender?: string
  meta?: unknown
  customType?: string
}

interface Event {
  token: bigint
  envelope: object
}

/** What somebody has just sent, for the marketplace's own ears. */
export type Heard = Sending & { token: bigint }

const mostEventsPerAnswer = 100
/** Whoever was away for longer, or missed more, never hears of it here. The history is kept apart. */
const mostEventsPerChannel = 100
const longestMemory = 20 * 60_000
/** The service's clients give up a little later. */
const longestWait = 280_000

/** Time tokens count steps of 100 ns since 1970, too many for a number. */
const tokenAt = (time: number) => BigInt(time) * 10_000n

/** Keeps what was sent on each channel, and wakes the requests that wait for it. */
export class Channels {
  readonly #events = new Map<string, Event[]>()
  readonly #waiting = new Set<{ channels: string[]; deliver: () => void }>()
  readonly #ears = new Map<string, Set<(heard: Heard) => void>>()
  #lastToken = 0n

  constructor(private readonly clock: Clock) {}

  /** No two are the same. */
  nextToken(): bigint {
    const now = tokenAt(this.clock.now())
    this.#lastToken = now > this.#lastToken ? now : this.#lastToken + 1n
    return this.#lastToken
  }

  /** Calls `ear` with everything that comes over a channel, as it comes. */
  listen(channel: string, ear: (heard: Heard) => void) {
    const ears = this.#ears.get(channel) ?? new Set()
    this.#ears.set(channel, ears.add(ear))
    return () => void ears.delete(ear)
  }

  send(sending: Sending): bigint {
    const { channel, payload, kind, sender, meta, customType } = sending
    const token = this.nextToken()
    const envelope = {
      a: '1', // shard
      f: 0, // flags
      e: kind,
      i: sender,
      p: { t: String(token), r: 1 },
      k: 'sandbox',
      c: channel,
      b: channel, // the subscription it matched
      u: meta,
      cmt: customType,
      d: payload,
    }
    const events = this.#events.get(channel) ?? []
    this.#events.set(channel, events)
    events.push({ token, envelope })
    if (events.length > mostEventsPerChannel) events.shift()
    for (const waiting of [...this.#waiting]) if (waiting.channels.includes(channel)) waiting.deliver()
    for (const ear of [...(this.#ears.get(channel) ?? [])]) ear({ ...sending, token })
    return token
  }

  /** What was sent after `token`; with nothing to tell yet, the answer waits for it. */
  async eventsAfter(token: bigint, channels: string[], signal: AbortSignal): Promise<Event[]> {
    const missed = this.#eventsSince(token, channels)
    if (missed.length > 0) return missed
    return new Promise((resolve) => {
      const finish = (events: Event[]) => {
        stopWaiting()
        this.#waiting.delete(waiting)
        resolve(events)
      }
      const waiting = { channels, deliver: () => finish(this.#eventsSince(token, channels)) }
      const stopWaiting = this.clock.after(longestWait, () => finish([]))
      this.#waiting.add(waiting)
      signal.addEventListener('abort', () => finish([]), { once: true })
    })
  }

  #eventsSince(token: bigint, channels: string[]): Event[] {
    const oldest = tokenAt(this.clock.now() - longestMemory)
    const start = token > oldest ? token : oldest
    return channels
      .flatMap((channel) => (this.#events.get(channel) ?? []).filter((event) => event.token > start))
      .sort((a, b) => (a.token < b.token ? -1 : 1))
      .slice(0, mostEventsPerAnswer)
  }
}
