import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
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

/** What the marketplace knows of one conversation, besides its entry in the history. */
export class TransactionDetails {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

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

  /** Whether the conversation has worked: 5 if so, 1 if not. Told again, it takes the place of the first answer. */
  async submitTechnicalFeedback({ id, majorType }: Transaction, rating: 1 | 5, comment: string | null = null) {
    const userId = await this.user.getStoredUserId()
    const feedback = new TechnicalFeedback({
      rating,
      sessionId: id,
      sessionType: MajorType.of(majorType).code,
      fromAdvisor: false,
      reasonIds: [],
      comment,
    })
    await this.api.post(path`users/${userId}/technical-feedbacks`, TechnicalFeedbackRequest.write(feedback))
  }
}

export const transactionDetails = new Token<TransactionDetails>('TransactionDetails')
