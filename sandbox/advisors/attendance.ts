import type { Clock } from '../clock.ts'
import { Dice } from '../dice.ts'
import type { Customer } from '../marketplace/customers.ts'
import type { RealTime } from '../realtime/index.ts'
import type { Advisor } from './advisor.ts'

/** How an advisor can be reached now. */
export const states = ['available', 'calls only', 'chats only', 'busy', 'offline'] as const
export type State = (typeof states)[number]

/** What may come next, and how probable it is: about half of the advisors are available at any time. */
const nextStates: Record<State, [State, number][]> = {
  available: [
    ['busy', 0.3],
    ['offline', 0.14],
    ['calls only', 0.04],
    ['chats only', 0.04],
  ],
  'calls only': [['available', 0.8]],
  'chats only': [['available', 0.8]],
  busy: [
    ['available', 0.9],
    ['offline', 0.1],
  ],
  offline: [['available', 0.3]],
}

const isFree = (state: State) => state !== 'busy' && state !== 'offline'

/** Who is at work. Advisors come and go by themselves, and everybody who follows them hears of it at once. */
export class Attendance {
  /** Whether advisors come and go. */
  isLively = true
  /** Asked when an advisor becomes free: true when somebody in their line takes the place. */
  serveNext: (advisor: Advisor) => boolean = () => false
  /** Those who are with a customer, or wait for one. They don't leave by chance. */
  readonly #taken = new Map<Advisor, { customer: Customer; before: State }>()
  readonly #states = new Map<number, State>()
  readonly #dice = new Dice('attendance')

  constructor(
    private readonly advisors: readonly Advisor[],
    private readonly clock: Clock,
    private readonly realTime: RealTime,
  ) {
    for (const advisor of advisors) {
      const isOffline = this.#dice.chance(advisor.optedIntoOffers ? 0.25 : 0.4)
      this.#states.set(advisor.id, isOffline ? 'offline' : this.#dice.chance(0.2) ? 'busy' : 'available')
    }
    clock.every(1000, () => this.isLively && this.#live())
  }

  stateOf(advisor: Advisor): State {
    return this.#states.get(advisor.id)!
  }

  /** Both parts as they travel. Busy advisors can be booked for later, those who are offline can be written to. */
  availabilityOf(advisor: Advisor) {
    const state = this.stateOf(advisor)
    const offline = { call: { status: 'offline', action: 'mail' }, chat: { status: 'offline', action: null } }
    const available = { status: 'available', action: null }
    if (state === 'offline') return offline
    if (state === 'busy') {
      const busy = { status: 'busy', action: 'arrange' }
      return { call: busy, chat: busy }
    }
    return {
      call: state === 'chats only' && advisor.isChatEnabled ? offline.call : available,
      chat: state === 'calls only' || !advisor.isChatEnabled ? offline.chat : available,
    }
  }

  /** By call or by chat. */
  isReachable(advisor: Advisor): boolean {
    const { call, chat } = this.availabilityOf(advisor)
    return call.status === 'available' || chat.status === 'available'
  }

  /** For whom alone the advisor is there now. */
  customerOf(advisor: Advisor): Customer | undefined {
    return this.#taken.get(advisor)?.customer
  }

  /** The advisor stays for one customer, and is shown as they were. */
  hold(advisor: Advisor, customer: Customer) {
    const before = this.#taken.get(advisor)?.before ?? this.stateOf(advisor)
    this.#taken.set(advisor, { customer, before })
  }

  take(advisor: Advisor, customer: Customer) {
    this.hold(advisor, customer)
    this.change(advisor, 'busy')
  }

  release(advisor: Advisor) {
    const taken = this.#taken.get(advisor)
    this.#taken.delete(advisor)
    if (taken) this.change(advisor, isFree(taken.before) ? taken.before : 'available')
  }

  change(advisor: Advisor, wanted: State) {
    const state = isFree(wanted) && this.serveNext(advisor) ? 'busy' : wanted
    if (this.stateOf(advisor) === state) return
    this.#states.set(advisor.id, state)
    const Availability = this.availabilityOf(advisor)
    const payload = {
      AdvisorId: advisor.id,
      EventTime: new Date(this.clock.now()).toISOString(),
      Availability,
      CallMajorRank: 0,
      ChatUserStatus: Availability.chat.status === 'available' ? 2 : 1,
    }
    this.realTime.send({ channel: channelOf(advisor.id), payload })
  }

  #live() {
    const advisor = this.#dice.pick(this.advisors)
    if (this.#taken.has(advisor)) return
    let chance = this.#dice.roll()
    const next = nextStates[this.stateOf(advisor)].find(([, probability]) => {
      chance -= probability
      return chance < 0
    })
    if (next) this.change(advisor, next[0])
  }
}

/** Where an advisor's changes are told. */
export const channelOf = (advisorId: number) => `availability-${advisorId}`
