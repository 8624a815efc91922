import type { ConversationType } from './models/calls-and-arranged-chats.ts'

/** The session that a customer is asked about. */
export interface FeedbackReviewArgs {
  readonly sessionId: number
  readonly conversationType: ConversationType
  readonly advisorName: string
  readonly advisorId: number
}
