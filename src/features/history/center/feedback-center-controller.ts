import { latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { ListingSession } from '#data/models/session-feedback.ts'
import type { SessionFeedback } from '../rating/session-feedback.ts'

/** A conversation that waits for a rating. */
export interface FeedbackCenterItem extends FeedbackReviewArgs {
  readonly listingId: number
  /** The day as the marketplace has written it. */
  readonly date: string
}

type FeedbackCenterEvent = { type: 'load' } | { type: 'openFeedback'; item: FeedbackCenterItem }

interface FeedbackCenterState {
  /** Null until they are there. */
  readonly items: readonly FeedbackCenterItem[] | null
  readonly isLoading: boolean
  readonly hasFailed: boolean
  /** Whether the session that was tapped can still be rated is being looked up. */
  readonly isOpening: boolean
  readonly errorMessage: OneShot<unknown> | null
  readonly navigateToFeedback: OneShot<FeedbackReviewArgs> | null
}

/** The sessions that the customer can still rate. */
export class FeedbackCenterController extends ScreenController<FeedbackCenterEvent, FeedbackCenterState> {
  constructor(feedback: SessionFeedback) {
    super({
      items: null,
      isLoading: false,
      hasFailed: false,
      isOpening: false,
      errorMessage: null,
      navigateToFeedback: null,
    })
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        try {
          const items = (await feedback.fetchSessionsAwaitingFeedback()).map(itemOf)
          emit.with({ items, isLoading: false, hasFailed: false })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          reportFault(error)
        }
      }),
      openFeedback: whenIdle(async ({ item }, emit) => {
        emit.with({ isOpening: true })
        try {
          const { status } = await feedback.fetchStatus(item.conversationType, item.sessionId)
          if (!status.includes('ELIGIBLE')) {
            // Rated elsewhere, or too old by now.
            emit.with({ isOpening: false })
            return this.add({ type: 'load' })
          }
          const { sessionId, conversationType, advisorName, advisorId } = item
          const args = { sessionId, conversationType, advisorName, advisorId }
          emit.with({ isOpening: false, navigateToFeedback: new OneShot(args) })
        } catch (error) {
          emit.with({ isOpening: false, errorMessage: failureOf(error) })
        }
      }),
    })
    // The customer may have come back here while their rating was being sent.
    this.lifetime.onClose(feedback.listen(() => this.add({ type: 'load' })))
  }
}

const itemOf = ({ id, listing, date, type }: ListingSession): FeedbackCenterItem => ({
  sessionId: id,
  conversationType: type.toLowerCase().includes('chat') ? 'chat' : 'call',
  advisorName: listing.advisor.username ?? '',
  advisorId: listing.advisor.id,
  listingId: listing.id,
  date: formatDateTime(DateTime.fromJson(date), 'MMM dd, yyyy'),
})

export const feedbackCenterController = new Token<FeedbackCenterController>('FeedbackCenterController')
