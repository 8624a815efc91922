import { ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Draft } from '#data/customer/draft.ts'
import type { Transaction } from '#data/models/transactions.ts'
import type { TransactionDetails } from './transaction-details.ts'

type TechnicalRatingEvent =
  | { type: 'opened' }
  | { type: 'rateSessionGood' }
  | { type: 'commentChanged'; comment: string }
  /** With the comment. */
  | { type: 'rateSessionBad' }

interface TechnicalRatingState {
  /** 5 for a conversation that has worked, 1 for another one; null as long as the customer hasn't said. */
  readonly rating: number | null
  /** The one on its way. */
  readonly sending: number | null
  /** Stays until the marketplace has it, also where the customer leaves meanwhile. */
  readonly comment: string
}

/** Whether one conversation has worked, as the customer tells it: on its page, and with a comment on the one above. */
export class TechnicalRatingController extends ScreenController<TechnicalRatingEvent, TechnicalRatingState> {
  /** `showFailure` is heard also by a customer who has left the page. */
  constructor(
    details: TransactionDetails,
    transaction: Transaction,
    draft: Draft<string>,
    showFailure: (error: unknown) => void,
  ) {
    super({ rating: details.technicalRating(transaction), sending: null, comment: '' })
    this.lifetime.own(draft)
    const send = whenIdle<{ rating: 1 | 5; comment?: string }, TechnicalRatingState>(
      async ({ rating, comment }, emit) => {
        emit.with({ sending: rating })
        try {
          await details.submitTechnicalFeedback(transaction, rating, comment)
          void draft.drop()
          emit.with({ sending: null, rating })
        } catch (error) {
          emit.with({ sending: null })
          showFailure(error)
          reportFault(error)
        }
      },
    )
    this.handle({
      opened: async (_, emit) => {
        if (this.state.rating !== null) return draft.drop()
        emit.with({ comment: await draft.find('') })
      },
      rateSessionGood: (_, emit) => send({ rating: 5 }, emit),
      commentChanged: ({ comment }, emit) => {
        draft.type(comment)
        emit.with({ comment })
      },
      rateSessionBad: (_, emit) => send({ rating: 1, comment: this.state.comment }, emit),
    })
  }
}

export const technicalRatingController = new Token<TechnicalRatingController, [transaction: Transaction]>(
  'TechnicalRatingController',
)
