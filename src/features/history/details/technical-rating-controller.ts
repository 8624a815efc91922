import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import type { Transaction } from '#data/models/transactions.ts'
import type { TransactionDetails } from './transaction-details.ts'

export type TechnicalRatingEvent =
  | { type: 'rateSessionGood' }
  | { type: 'rateSessionBad'; comment: string }
  /** On the page for the comment. */
  | { type: 'rated'; rating: number }

export interface TechnicalRatingState {
  /** 5 for a conversation that has worked, 1 for another one; null as long as the customer hasn't said. */
  readonly rating: number | null
  readonly isSending: boolean
  readonly error: OneShot<unknown> | null
}

/** Whether one conversation has worked, as the customer tells it. */
export class TechnicalRatingController extends ScreenController<TechnicalRatingEvent, TechnicalRatingState> {
  constructor(details: TransactionDetails, transaction: Transaction) {
    super({ rating: transaction.customerTechnicalFeedback?.rating ?? null, isSending: false, error: null })
    const send = whenIdle<{ rating: 1 | 5; comment?: string }, TechnicalRatingState>(
      async ({ rating, comment }, emit) => {
        emit.with({ isSending: true })
        try {
          await details.submitTechnicalFeedback(transaction, rating, comment)
          emit.with({ isSending: false, rating })
        } catch (error) {
          emit.with({ isSending: false, error: new OneShot(error) })
          if (!(error instanceof ApiError)) throw error
        }
      },
    )
    this.handle({
      rateSessionGood: (_, emit) => send({ rating: 5 }, emit),
      rateSessionBad: ({ comment }, emit) => send({ rating: 1, comment }, emit),
      rated: ({ rating }, emit) => emit.with({ rating }),
    })
  }
}

export const technicalRatingController = new Token<TechnicalRatingController, [transaction: Transaction]>(
  'TechnicalRatingController',
)
