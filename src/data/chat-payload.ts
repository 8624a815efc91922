import type { ArrangedChat } from './models/calls-and-arranged-chats.ts'
import type { Listing } from './models/listing.ts'
import type { PaymentMethod } from './models/payment-methods.ts'

/** What a chat begins with: a new one for each, gone with its page. */
export interface ChatPayload {
  readonly listing: Listing
  readonly isPostPay: boolean
  readonly paymentMethod: PaymentMethod
  /** The customer's place in line that has led here. */
  readonly arrangedChat?: ArrangedChat
  /** Tells the marketplace where in the app the chat began. */
  readonly webtrackId: string
}

/** Opens a chat that is over. Plain data, so that it survives a reload. */
export interface TranscriptArgs {
  readonly sessionId: number
  readonly advisorId: number
  readonly listingId: number
  readonly advisorName: string
  readonly chatDate?: string
  /** In seconds. */
  readonly chatDuration?: number
}

/** Opens the list of past chats with one advisor. Plain data, too. */
export interface PastChatsArgs {
  readonly advisorId: number
  readonly advisorName: string
  readonly chats: readonly TranscriptArgs[]
}
