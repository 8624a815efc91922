import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isRefusal, orNothing, reportFault, UnauthorizedError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { enumeration, int, optional, record, text } from '#core/values/index.ts'
import type { Draft } from '#data/customer/draft.ts'
import type { FeedbackReviewArgs } from '#data/feedback-review-args.ts'
import type { SessionFeedback } from './session-feedback.ts'

/** What the customer has to say, as it stands in the form. */
export class Rating extends record('Rating', {
  /** 0 for none. */
  stars: int,
  /** What a low rating is about. It only steers the form. */
  issue: optional(enumeration('FeedbackIssue', ['technical', 'advisor'])),
  comment: text,
}) {}

type FeedbackAndReviewEvent =
  /** The customer may have begun earlier, or said it already. */
  | { type: 'opened' }
  | { type: 'selectStar'; index: number }
  | { type: 'ratingChanged'; changes: Partial<Rating> }
  | { type: 'submitFeedback' }
  /** The customer has read the thanks. */
  | { type: 'done' }

interface FeedbackAndReviewState {
  /** Also from an earlier visit; null until the device has told it. */
  readonly rating: Rating | null
  readonly isLoading: boolean
  /** The marketplace takes no rating of this session, until something else is chosen. */
  readonly isRefused: boolean
  /** The rating that the marketplace has. */
  readonly completed: number | null
  /** The customer leaves, with the question whether to ask for a review in the store. */
  readonly navigateToTransactionsHistory: OneShot<boolean> | null
}

/** From so many stars on nothing has to be explained. */
const leastGoodRating = 3
/** By the number of five-star ratings that this installation has given. */
const timesToAskForReview = [1, 6]

export const canComment = ({ stars, issue }: Rating) => stars >= leastGoodRating || (stars > 0 && issue !== null)

export const canSubmit = ({ rating, isRefused, isLoading }: FeedbackAndReviewState) =>
  !!rating && canComment(rating) && !isRefused && !isLoading

export const asksForIssue = ({ stars }: Rating) => stars > 0 && stars < leastGoodRating

interface Services {
  readonly feedback: SessionFeedback
  readonly draft: Draft<Rating>
  readonly store: SecuredStore
  readonly analytics: Analytics
  /** The customer may have left the page by then. */
  readonly showFailure: (error: unknown) => void
}

/** The rating of one conversation. */
export class FeedbackAndReviewController extends ScreenController<FeedbackAndReviewEvent, FeedbackAndReviewState> {
  readonly #services: Services

  constructor(services: Services, { conversationType, sessionId }: FeedbackReviewArgs) {
    super({ rating: null, isLoading: false, isRefused: false, completed: null, navigateToTransactionsHistory: null })
    this.#services = services
    const { feedback, draft } = services
    this.lifetime.own(draft)
    const complete = (completed: number, emit: Emit<FeedbackAndReviewState>) => {
      void draft.drop()
      emit.with({ isLoading: false, completed })
    }
    this.handle({
      opened: async (_, emit) => {
        emit.with({ rating: await draft.find(new Rating({ stars: 0, comment: '' })) })
        const completed = await orNothing(feedback.fetchRating(conversationType, sessionId))
        if (completed) complete(completed, emit)
      },
      selectStar: ({ index }) => this.add({ type: 'ratingChanged', changes: { stars: index } }),
      ratingChanged: ({ changes }, emit) => {
        const rating = this.state.rating!.with(changes)
        emit.with({ rating, isRefused: this.state.isRefused && 'comment' in changes })
        draft.type(rating)
      },
      submitFeedback: whenIdle(async (_, emit) => {
        if (!canSubmit(this.state)) return
        emit.with({ isLoading: true })
        try {
          const { stars, comment } = this.state.rating!
          const completed = await feedback.submitSessionReview(conversationType, sessionId, stars, comment)
          services.analytics.trackEvent('Feedback Submitted', { stars: completed.toFixed(1) })
          complete(completed, emit)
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
