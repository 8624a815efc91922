import type { Clock } from '#core/controller/index.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { FeedbackStatus } from '#data/models/session-feedback.ts'
import type { LiveChat } from '../live-chat.ts'

/** Where the customer goes when the chat is over. */
export type Destination =
  /** To rate it. After an unpaid pause they hear first why it has ended. */
  | { type: 'feedback'; args: FeedbackReviewArgs; isUnpaid: boolean }
  | { type: 'transactions' }
  | { type: 'connectionProblems' }
  | { type: 'error' }

export interface FeedbackLookUp {
  fetchStatus(kind: 'chat', sessionId: number): Promise<FeedbackStatus>
}

interface Circumstances {
  readonly isUnpaid?: boolean
  readonly isOffline?: boolean
  readonly hasFailed?: boolean
}

/** In ms. What isn't settled by then goes on without the customer. */
const patience = { end: 10_000, feedback: 5_000 }
/** The marketplace needs a moment until a session can be rated. */
const settling = 1_000

/** Ends a chat, once, and finds out what comes after it. */
export class Farewell {
  constructor(
    private readonly live: LiveChat,
    private readonly feedback: FeedbackLookUp,
    private readonly clock: Clock,
  ) {}

  async say(reason: SessionReason, { isUnpaid = false, isOffline, hasFailed }: Circumstances): Promise<Destination> {
    const { log } = this.live.parts
    log.logRealtimeEvent('ChatChannel', 'unsubscribeAll')
    const ended = this.live.end(reason)
    try {
      if (isOffline) return { type: 'connectionProblems' }
      await Promise.race([ended, this.#after(patience.end)])
      if (hasFailed) return { type: 'error' }
      await this.#after(settling)
      const status = await Promise.race([this.#lookUp(), this.#after(patience.feedback)])
      if (!status?.status.includes('ELIGIBLE')) return { type: 'transactions' }
      return { type: 'feedback', args: this.#args(), isUnpaid }
    } finally {
      log.flushSessionLog()
    }
  }

  #lookUp() {
    return this.feedback.fetchStatus('chat', this.live.parts.running.id).catch(() => undefined)
  }

  #args(): FeedbackReviewArgs {
    const { running, payload } = this.live.parts
    const { advisor } = payload.listing
    return {
      sessionId: running.id,
      conversationType: 'chat',
      advisorName: advisor?.name ?? '',
      advisorId: advisor?.id ?? running.session.advisorId,
    }
  }

  #after(ms: number): Promise<undefined> {
    return new Promise((resolve) => this.clock.after(ms, () => resolve(undefined)))
  }
}
