import type { Advisor } from '../advisors/advisor.ts'
import type { Customer, PaymentMethod } from './customers.ts'
import type { Bill } from './prices.ts'

// What the marketplace keeps of a customer's doings. Times are milliseconds, amounts dollars. Whoever answers a call
// with more than is here adds it here.

/** Money that came in: charged from a method, or given by the marketplace. Its id counts with the transactions. */
export interface Payment {
  id: number
  at: number
  amount: number
  /** As it was then; none when the marketplace gave the money. */
  method: PaymentMethod | null
  /** The offer or reward that it was given for. Without one it was given back. */
  gift?: string
  /** In whose middle it was made. */
  session: Session | null
  /** Charged for a conversation that is paid later: what it doesn't use is given back. */
  isPaidLater?: boolean
}

export type Kind = 'chat' | 'call'

/** A conversation, from its creation on. */
export interface Session {
  id: number
  /** Its number in the history, from another range than `id`. */
  transactionId: number
  customer: Customer
  advisor: Advisor
  kind: Kind
  createdAt: number
  /** Only what it counts is paid for. */
  meter: Meter
  /** Up to which it may run. */
  paidSeconds: number
  endedAt: number | null
  /** Why it ended, by the number that the app has for it. */
  endReason: number | null
  /** Once it has ended. */
  bill: Bill | null
  isPaidLater: boolean
  /** What was written. */
  lines: ChatLine[]
  rating: { stars: number; review: string; at: number } | null
  /** Whether it worked: 5 if so, 1 if not. */
  technicalRating: { id: number; rating: number; comment: string | null } | null
}

export interface ChatLine {
  at: number
  isFromCustomer: boolean
  text: string
}

/** Runs while customer and advisor talk, and stands still while the customer pays. */
export class Meter {
  #ranBefore = 0
  #runsSince: number | null = null

  /** One that has run. */
  static of(ms: number): Meter {
    const meter = new Meter()
    meter.#ranBefore = ms
    return meter
  }

  run(now: number) {
    this.#runsSince ??= now
  }

  stop(now: number) {
    this.#ranBefore = this.ran(now)
    this.#runsSince = null
  }

  /** In milliseconds. */
  ran(now: number): number {
    return this.#ranBefore + (this.#runsSince === null ? 0 : now - this.#runsSince)
  }

  /** A begun one counts: the app stops a chat whose time is up by its own clock, which may run a moment ahead. */
  seconds(now: number): number {
    return Math.ceil(this.ran(now) / 1000)
  }
}

/** A customer who waits for an advisor. */
export interface PlaceInLine {
  id: number
  customer: Customer
  advisor: Advisor
  kind: Kind
  /** Strangers who are served before. */
  ahead: number
  requestedAt: number
  expiresAt: number
  /** "ready": the advisor waits for the customer. "talking": the conversation has begun. */
  state: 'waiting' | 'ready' | 'talking' | 'over'
  session: Session | null
}

/** An offer that was made to one customer. */
export interface HeldOffer {
  id: number
  /** "SystemOffer", "PromotionCampaign", "AdvisorFreeMinutes", or any other word for an ordinary one. */
  type: string
  title: string
  description: string
  reward: { kind: 'money' | 'minutes'; amount: number }
  /** What has to be paid to get it, 0 for nothing. */
  qualifier: number
  /** Whose offer it is, if it is one advisor's. */
  advisor: Advisor | null
  /** The campaign that it belongs to, by its guid. */
  campaign: string | null
  startsAt: number
  endsAt: number
  /** Since when it waits for the payment that it asks for. */
  attachedAt: number | null
  redeemedAt: number | null
  /** The customer sees it, and doesn't qualify for it. */
  isRefused: boolean
}

/** Points that were earned, or with a negative number spent. */
export interface PointsEntry {
  id: number
  at: number
  points: number
  /** The activity's or the reward's name. */
  why: string
  rewardId: string | null
  /** Pending points can't be spent yet. */
  isPending: boolean
}

export interface Mail {
  id: number
  box: 'inbox' | 'outbox'
  advisor: Advisor
  /** By the number that the app has for it. */
  type: number
  subject: string
  /** HTML. */
  body: string
  at: number | null
  isRead: boolean
  /** What it costs to read it, and whether that was paid. */
  cost: number
  isPaid: boolean
}

/** A message of the notification centre. */
export interface Notification {
  id: string
  title: string
  subtitle: string
  html: string
  at: number
  expiresAt: number | null
  isRead: boolean
}

/** What a customer said in the questionnaire for the best match. */
export interface Answer {
  questionId: number
  optionId: number
  value: string | null
}
