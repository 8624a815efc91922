import type { Analytics } from '#core/analytics/index.ts'
import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isRefusal, orNothing, reportFault, UnauthorizedError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { SessionFeedback } from './session-feedback.ts'

/** What a low rating is about. It only steers the form. */
export type FeedbackIssue = 'technical' | 'advisor'

type FeedbackAndReviewEvent =
  /** After a reload the customer may have said it already. */
  | { type: 'opened' }
  | { type: 'selectStar'; rating: number }
  | { type: 'selectIssue'; issue: FeedbackIssue }
  | { type: 'submitFeedback'; message: string }
  /** The customer has read the thanks. */
  | { type: 'done' }

interface FeedbackAndReviewState {
  /** The stars, 0 for none. */
  readonly rating: number
  readonly issue: FeedbackIssue | null
  readonly isLoading: boolean
  /** The marketplace takes no rating of this session, until something else is chosen. */
  readonly isRefused: boolean
  /** What the comment's field begins with. */
  readonly comment: string
  /** The rating that the marketplace has. */
  readonly completed: number | null
  /** The customer leaves, with the question whether to ask for a review in the store. */
  readonly navigateToTransactionsHistory: OneShot<boolean> | null
}

/** From so many stars on nothing has to be explained. */
const leastGoodRating = 3
/** By the number of five-star ratings that this installation has given. */
const timesToAskForReview = [1, 6]

export const canComment = ({ rating, issue }: FeedbackAndReviewState) =>
  rating >= leastGoodRating || (rating > 0 && issue !== null)

export const canSubmit = (state: FeedbackAndReviewState) => canComment(state) && !state.isRefused && !state.isLoading

export const asksForIssue = ({ rating }: FeedbackAndReviewState) => rating > 0 && rating < leastGoodRating

interface Services {
  readonly feedback: SessionFeedback
  readonly store: SecuredStore
  readonly analytics: Analytics
  /** The customer may have left the page by then. */
  readonly showFailure: (error: unknown) => void
}

/** The rating of one conversation. */
export class FeedbackAndReviewController extends ScreenController<FeedbackAndReviewEvent, FeedbackAndReviewState> {
  readonly #services: Services

  constructor(services: Services, { conversationType, sessionId }: FeedbackReviewArgs) {
    const unsent = services.feedback.unsentReview(conversationType, sessionId)
    super({
      rating: unsent?.rating ?? 0,
      issue: null,
      isLoading: false,
      isRefused: false,
      comment: unsent?.review ?? '',
      completed: null,
      navigateToTransactionsHistory: null,
    })
    this.#services = services
    const { feedback } = services
    this.handle({
      opened: async (_, emit) => {
        const completed = await orNothing(feedback.fetchRating(conversationType, sessionId))
        if (completed) emit.with({ completed })
      },
      selectStar: ({ rating }, emit) => emit.with({ rating, isRefused: false }),
      selectIssue: ({ issue }, emit) => emit.with({ issue, isRefused: false }),
      submitFeedback: whenIdle(async ({ message }, emit) => {
        if (!canSubmit(this.state)) return
        emit.with({ isLoading: true })
        try {
          const { rating } = this.state
          const completed = await feedback.submitSessionReview(conversationType, sessionId, rating, message)
          services.analytics.trackEvent('Feedback Submitted', { stars: completed.toFixed(1) })
          emit.with({ isLoading: false, completed })
        } catch (error) {
          emit.with({ isLoading: false, isRefused: isRatingRefused(error) })
          services.showFailure(error)
          reportFault(error)
        }
      }),
      done: whenIdle(async (_, emit) => {
        if (this.state.completed === null) return
        emit.with({ navigateToTransactionsHistory: new OneShot(await this.#isTimeForReview(this.state.completed)) })
      }),
    })
  }

  /** Nobody has to wait for a damaged counter. */
  async #isTimeForReview(rating: number) {
    if (rating < 5) return false
    try {
      const count = await this.#services.store.update('conversation_count', (count) => (count ?? 0) + 1)
      return timesToAskForReview.includes(count)
    } catch {
      return false
    }
  }
}

/** The marketplace has read the rating and doesn't take it. */
export const isRatingRefused = (error: unknown) => isRefusal(error) && !(error instanceof UnauthorizedError)

export const feedbackAndReviewController = new Token<FeedbackAndReviewController, [args: FeedbackReviewArgs]>(
  'FeedbackAndReviewController',
)
