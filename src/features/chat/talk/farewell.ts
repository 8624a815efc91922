import type { Clock } from '#core/controller/index.ts'
import type { ConnectivityWatcher } from '#core/network/index.ts'
import { pause, within } from '#core/timing/index.ts'
import { DateTime } from '#core/values/index.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { SessionFeedback, Transactions } from '#features/history/index.ts'
import type { LiveChat } from '../live-chat.ts'
import { isEndedByAdvisor } from '../session/running-session.ts'

/** Where the customer goes when the chat is over. */
export type Destination =
  /** To rate it. After an unpaid pause they hear first why it has ended. */
  | { type: 'feedback'; args: FeedbackReviewArgs; isUnpaid: boolean; asksForPush: boolean }
  | { type: 'transactions'; asksForPush: boolean }
  /** Home, where they hear why it has ended. */
  | { type: 'home'; why: 'connectionProblems' | 'unseen' }
  | { type: 'error' }

interface Services {
  readonly feedback: Pick<SessionFeedback, 'fetchStatus'>
  readonly transactions: Transactions
  readonly connectivity: Pick<ConnectivityWatcher, 'isOffline'>
  readonly clock: Clock
}

interface Circumstances {
  /** It never began for the customer. */
  readonly isUnseen?: boolean
  readonly isUnpaid?: boolean
  /** The network has been away for too long. */
  readonly isOffline?: boolean
  readonly hasFailed?: boolean
}

/** In ms. What isn't settled by then goes on without the customer. */
const patience = { network: 2_000, end: 8_000, lookUps: 5_000 }
/** The marketplace needs a moment until a session can be rated. */
const settling = 1_000

/** Ends a chat, once, and finds out what comes after it. */
export class Farewell {
  /** Known before the chat counts. */
  readonly #asksForPush: Promise<boolean>

  constructor(
    private readonly live: LiveChat,
    private readonly services: Services,
  ) {
    this.#asksForPush = isPushQuestionDue(services.transactions, services.clock).catch(() => false)
  }

  async say(reason: SessionReason, circumstances: Circumstances): Promise<Destination> {
    const { isUnpaid = false, isUnseen, isOffline, hasFailed } = circumstances
    const { log } = this.live.parts
    const { feedback, connectivity, clock } = this.services
    log.logRealtimeEvent('ChatChannel', 'unsubscribeAll')
    const ended = this.live.end(reason)
    try {
      if (isOffline) return { type: 'home', why: 'connectionProblems' }
      // The last look at the network may be some seconds old. What comes of the end shows how it is now.
      await within(patience.network, ended, clock)
      if (connectivity.isOffline && !isEndedByAdvisor(reason)) return { type: 'home', why: 'connectionProblems' }
      await within(patience.end, ended, clock)
      if (isUnseen) return { type: 'home', why: 'unseen' }
      // The marketplace may have given up a customer who was cut off, though the network came back in time.
      const { endReason } = this.live.parts.running.session
      if (endReason === 'consumerDisconnect') return { type: 'home', why: 'connectionProblems' }
      if (hasFailed) return { type: 'error' }
      await pause(settling, clock)
      const status = feedback.fetchStatus('chat', this.live.parts.running.id).catch(() => undefined)
      const found = await within(patience.lookUps, Promise.all([status, this.#asksForPush]), clock)
      const [canBeRated, asksForPush] = found ? [found[0]?.status.includes('ELIGIBLE'), found[1]] : [false, false]
      return canBeRated
        ? { type: 'feedback', args: this.#args(), isUnpaid, asksForPush }
        : { type: 'transactions', asksForPush }
    } finally {
      log.flushSessionLog()
    }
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
}

/** Whether to ask for push messages after a chat: newcomers, and everybody after each third entry that names an advisor. */
async function isPushQuestionDue(transactions: Transactions, clock: Clock) {
  const [recent, entries] = await Promise.all([
    transactions.fetchRecentConversations(),
    transactions.fetchTransactions(DateTime.local(clock.now()), 0, 30),
  ])
  const named = entries.filter(({ advisorName }) => advisorName !== '').length
  return recent.length === 0 || (named > 0 && named % 3 === 0)
}
