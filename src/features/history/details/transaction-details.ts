import { SharedState } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, isRefusal, NoConnectionError, path, UnconfirmedError } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { TechnicalFeedback, TechnicalFeedbackRequest } from '#data/models/session-feedback.ts'
import {
  CallDetailTransactionResponse,
  ChatDetailTransactionResponse,
  type CreditResponseCredits,
  CreditResponseWrapper,
  MajorType,
  type Transaction,
} from '#data/models/transactions.ts'

/**
 * What the marketplace knows of one conversation, besides its entry in the history. The state is whether conversations have
 * worked, as the customer has told since the app was started: entries that were loaded before don't know it.
 */
export class TransactionDetails extends SharedState<ReadonlyMap<string, number>> {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {
    super(new Map())
  }

  async fetchChatTransactionDetails(transactionId: number) {
    const id = await this.user.getStoredUserId()
    return this.api.get(path`users/${id}/transactions/chat-details/${transactionId}`, ChatDetailTransactionResponse)
  }

  async fetchCallTransactionDetails(transactionId: number) {
    const id = await this.user.getStoredUserId()
    return this.api.get(path`users/${id}/transactions/call-details/${transactionId}`, CallDetailTransactionResponse)
  }

  /** Why the session fee of a chat was lower than it might have been; null if it wasn't. */
  async fetchOrderCredit(transactionId: number): Promise<CreditResponseCredits | null> {
    const credit = await this.api.get(path`orders/chat/${transactionId}/credit`, CreditResponseWrapper)
    return credit?.credits?.[0] ?? null
  }

  /** Whether the conversation has worked: 5 if so, 1 if not, and null as long as the customer hasn't said. */
  technicalRating(transaction: Transaction): number | null {
    return this.state.get(keyOf(transaction)) ?? transaction.customerTechnicalFeedback?.rating ?? null
  }

  /** A repeat takes the place of the first answer, so one that got lost is sent once more. */
  async submitTechnicalFeedback(transaction: Transaction, rating: 1 | 5, comment: string | null = null) {
    const { id, majorType } = transaction
    const feedback = new TechnicalFeedback({
      rating,
      sessionId: id,
      sessionType: MajorType.of(majorType).code,
      fromAdvisor: false,
      reasonIds: [],
      comment,
    })
    const address = path`users/${await this.user.getStoredUserId()}/technical-feedbacks`
    const send = () => this.api.post(address, TechnicalFeedbackRequest.write(feedback))
    await send().catch(async (error) => {
      if (isRefusal(error)) throw error
      await send().catch((error) => {
        throw isRefusal(error) || error instanceof NoConnectionError ? error : new UnconfirmedError(error)
      })
    })
    this.tell(new Map(this.state).set(keyOf(transaction), rating))
  }
}

const keyOf = ({ id, majorType }: Transaction) => `${majorType} ${id}`

export const transactionDetails = new Token<TransactionDetails>('TransactionDetails')
