import { randomUUID } from 'node:crypto'
import type { Ledger } from '../marketplace/ledger.ts'
import type { Session } from '../marketplace/records.ts'
import { eventKind, type Heard, presenceSuffix, type RealTime } from '../realtime/index.ts'
import { refusal } from '../wire.ts'
import { AdvisorAtWork } from './advisor-at-work.ts'
import type { Manner } from './manners.ts'

const steps = {
  Created: ['Requested', 'Ended', 'RequestTimedOut'],
  Requested: ['Ended', 'RequestTimedOut'],
  Accepted: ['ConsumerJoined', 'Ended', 'RequestTimedOut'],
  ConsumerJoined: ['Paused', 'Unpaused', 'Ended'],
  Paused: ['Unpaused', 'Ended'],
  Unpaused: ['Paused', 'Unpaused', 'Ended'],
  Declined: [],
  RequestTimedOut: [],
  Ended: ['Ended'],
} as const satisfies Record<string, readonly string[]>
type Status = keyof typeof steps

/** By the numbers that the app has for them. */
const reason = { advisorEnded: 2, timeOver: 5, customerGone: 7, advisorGone: 8, replaced: 22, declined: 0 } as const

const seconds = 1000
const minutes = 60 * seconds

/** A paid chat from its creation to its end, with its channels and the advisor who lives through it. */
export class RunningChat {
  status: Status = 'Created'
  readonly keys: ReturnType<RealTime['grant']>
  readonly channelNames: { systemChannel: string; chatChannel: string }
  readonly #advisor: AdvisorAtWork
  readonly #releases: (() => void)[] = []
  /** What ends the chat when nothing prevents it. */
  readonly #limits = new Map<'customer' | 'advisor' | 'time', () => void>()
  /** What the balance paid for when it was last looked at. */
  #coveredMinutes = 0

  constructor(
    readonly session: Session,
    private readonly manner: Manner,
    private readonly ledger: Ledger,
    private readonly realTime: RealTime,
    /** Nobody pays before the advisor has come, not even those who pay later. */
    private readonly payLater: () => void,
  ) {
    this.#cover()
    this.channelNames = { systemChannel: `system-${session.id}`, chatChannel: `chat-${session.id}` }
    const { systemChannel, chatChannel } = this.channelNames
    this.keys = realTime.grant([systemChannel, chatChannel], { readOnly: [systemChannel] })
    this.#advisor = new AdvisorAtWork(this, manner, ledger.world.clock, realTime)
    this.#releases.push(
      realTime.listen(chatChannel, (heard) => this.#hear(heard)),
      realTime.listen(chatChannel + presenceSuffix, ({ payload }) => this.#follow(payload as Presence)),
    )
    // An app that never got the answer to its request doesn't come.
    this.#limit('customer', 2 * minutes, reason.customerGone)
  }

  get #now() {
    return this.ledger.world.clock.now()
  }

  /** The customer takes a step. */
  change(status: string, endReason: number) {
    const next = steps[this.status] as readonly string[]
    if (!next.includes(status)) throw refusal(409, { message: `From ${this.status} no step leads to ${status}.` })
    if (isOver(this.status)) return
    const { meter } = this.session
    if (status === 'Ended' || status === 'RequestTimedOut') return this.end(endReason, status)
    this.status = status as Status
    if (status === 'Requested') this.#advisor.hearRequest()
    if (status === 'ConsumerJoined') meter.run(this.#now)
    if (status === 'Paused') meter.stop(this.#now)
    if (status === 'Unpaused') {
      this.#addBoughtTime()
      meter.run(this.#now)
    }
    if (status === 'Paused') this.#limit('time', 3 * minutes, reason.timeOver)
    else if (status !== 'Requested') this.#limitToPaidTime()
  }

  /** More time for a customer who pays later. */
  extend(moreSeconds: number) {
    this.session.paidSeconds += moreSeconds
    this.#coveredMinutes = this.ledger.minutesFor(this.session.customer, this.session.advisor)
    if (this.status !== 'Paused') this.#limitToPaidTime()
  }

  accept() {
    if (this.status !== 'Requested') return
    this.status = 'Accepted'
    this.payLater()
    this.#cover()
    this.#announce({
      eventType: 'ChatRequestRespondedEvent',
      status: 'Accepted',
      availableTime: this.session.paidSeconds,
    })
  }

  decline() {
    if (this.status !== 'Requested') return
    this.#announce({ eventType: 'ChatRequestRespondedEvent', status: 'Declined', availableTime: 0 })
    this.end(reason.declined, 'Declined')
  }

  endByAdvisor() {
    this.end(reason.advisorEnded)
  }

  end(endReason: number, status: Status = 'Ended') {
    if (isOver(this.status)) return
    this.status = status
    // It lets `close` follow, as for the chats that it ends by itself.
    this.ledger.end(this.session, endReason)
  }

  /** The session is booked as ended. */
  close() {
    if (!isOver(this.status)) this.status = 'Ended'
    for (const release of [...this.#releases, ...this.#limits.values()]) release()
    this.#advisor.leave()
    this.#announce({ eventType: 'ChatEndedEvent' })
    // Whoever waits for this word still hears it.
    this.ledger.world.clock.after(5 * seconds, () => this.realTime.revoke(this.keys))
  }

  #announce(data: { eventType: string; [name: string]: unknown }) {
    const payload = { Type: 'system', Data: { ...data, sessionId: this.session.id }, MessageId: randomUUID() }
    this.realTime.send({ channel: this.channelNames.systemChannel, payload })
  }

  #hear({ kind, payload, sender, token }: Heard) {
    const { Type, Body } = Object(payload) as { Type?: string; Body?: string }
    if (kind === eventKind.action || Type !== 'chat' || !Body) return
    const isFromCustomer = sender !== this.#advisor.clientId
    this.session.lines.push({ at: this.#now, isFromCustomer, text: Body })
    if (isFromCustomer) this.#advisor.hear(Body, token)
  }

  #follow({ action, uuid }: Presence) {
    const who = uuid === this.#advisor.clientId ? 'advisor' : 'customer'
    if (action === 'leave' || action === 'timeout') {
      if (who === 'customer') this.#limit(who, 10 * seconds, reason.customerGone)
      else this.#limit(who, 30 * seconds, reason.advisorGone)
    } else this.#limits.get(who)?.()
  }

  /** The time that the balance pays for at the beginning. */
  #cover() {
    const { customer, advisor } = this.session
    this.#coveredMinutes = this.ledger.minutesFor(customer, advisor)
    this.session.paidSeconds = Number.parseInt(this.manner.time.value, 10) || this.#coveredMinutes * 60
  }

  #addBoughtTime() {
    const { customer, advisor } = this.session
    const covered = this.ledger.minutesFor(customer, advisor)
    this.session.paidSeconds += Math.max(0, covered - this.#coveredMinutes) * 60
    this.#coveredMinutes = covered
  }

  #limitToPaidTime() {
    const left = this.session.paidSeconds * seconds - this.session.meter.ran(this.#now)
    this.#limit('time', left + 10 * seconds, reason.timeOver)
  }

  #limit(name: 'customer' | 'advisor' | 'time', ms: number, endReason: number) {
    this.#limits.get(name)?.()
    this.#limits.set(
      name,
      this.ledger.world.clock.after(ms, () => this.end(endReason)),
    )
  }
}

const isOver = (status: Status) => status === 'Ended' || status === 'Declined' || status === 'RequestTimedOut'

interface Presence {
  action: string
  uuid: string
}
