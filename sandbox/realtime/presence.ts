import type { Clock } from '../clock.ts'
import type { Channels } from './channels.ts'

interface Member {
  state: unknown
  timeout: number
  stopWaiting: () => void
}

/** The presence events of a channel travel on a channel of their own. */
export const presenceSuffix = '-pnpres'

/** Who is on which channel. Everybody hears who comes, leaves, falls silent or changes state. */
export class Presence {
  readonly #members = new Map<string, Map<string, Member>>()

  constructor(
    private readonly clock: Clock,
    private readonly channels: Channels,
  ) {}

  /** Any sign of life: lets the user in if new, and starts the wait for the next one anew. */
  touch(channel: string, user: string, { timeout = 0, state }: { timeout?: number; state?: unknown } = {}) {
    const members = this.#membersOf(channel)
    const known = members.get(user)
    known?.stopWaiting()
    const seconds = timeout || known?.timeout || 300
    const waits = seconds < Number.POSITIVE_INFINITY
    members.set(user, {
      state: state ?? known?.state,
      timeout: seconds,
      stopWaiting: waits ? this.clock.after(seconds * 1000, () => this.#remove('timeout', channel, user)) : () => {},
    })
    if (!known) this.#tell('join', channel, user, state)
  }

  setState(channel: string, user: string, state: unknown) {
    const member = this.#membersOf(channel).get(user)
    if (!member) return
    member.state = state
    this.#tell('state-change', channel, user, state)
  }

  leave(channel: string, user: string) {
    this.#remove('leave', channel, user)
  }

  /** Lets somebody fall silent: the others hear of it once the usual time is over. */
  vanish(channel: string, user: string) {
    this.touch(channel, user, { timeout: 20 })
  }

  #membersOf(channel: string) {
    const members = this.#members.get(channel) ?? new Map<string, Member>()
    this.#members.set(channel, members)
    return members
  }

  #remove(action: 'leave' | 'timeout', channel: string, user: string) {
    const members = this.#membersOf(channel)
    members.get(user)?.stopWaiting()
    if (members.delete(user)) this.#tell(action, channel, user)
  }

  #tell(action: string, channel: string, uuid: string, data?: unknown) {
    const timestamp = Math.floor(this.clock.now() / 1000)
    const payload = { action, uuid, occupancy: this.#membersOf(channel).size, timestamp, data }
    this.channels.send({ channel: channel + presenceSuffix, payload })
  }
}
