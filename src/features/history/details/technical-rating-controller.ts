import { type OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import type { Transaction } from '#data/models/transactions.ts'
import type { TransactionDetails } from './transaction-details.ts'

export type TechnicalRatingEvent = { type: 'rateSessionGood' } | { type: 'rateSessionBad'; comment: string }

export interface TechnicalRatingState {
  /** 5 for a conversation that has worked, 1 for another one; null as long as the customer hasn't said. */
  readonly rating: number | null
  /** The one on its way. */
  readonly sending: number | null
  readonly error: OneShot<unknown> | null
}

/** Whether one conversation has worked, as the customer tells it: on its page, and with a comment on the one above. */
export class TechnicalRatingController extends ScreenController<TechnicalRatingEvent, TechnicalRatingState> {
  constructor(details: TransactionDetails, transaction: Transaction) {
    super({ rating: details.technicalRating(transaction), sending: null, error: null })
    const send = whenIdle<{ rating: 1 | 5; comment?: string }, TechnicalRatingState>(
      async ({ rating, comment }, emit) => {
        emit.with({ sending: rating })
        try {
          await details.submitTechnicalFeedback(transaction, rating, comment)
          emit.with({ sending: null, rating })
        } catch (error) {
          emit.with({ sending: null, error: failureOf(error) })
        }
      },
    )
    this.handle({
      rateSessionGood: (_, emit) => send({ rating: 5 }, emit),
      rateSessionBad: ({ comment }, emit) => send({ rating: 1, comment }, emit),
    })
  }
}

export const technicalRatingController = new Token<TechnicalRatingController, [transaction: Transaction]>(
  'TechnicalRatingController',
)
