import type { ConversationType } from './models/calls-and-arranged-chats.ts'
import type { Listing } from './models/listing.ts'

interface ConversationArgs {
  readonly listing: Listing
  /** The screen that the customer comes from. */
  readonly source: string
  /** Travels along to whichever page follows, and is called once, when the customer is back. */
  readonly onDone?: () => void
}

/** What the page "preConversation" is opened with. */
export interface PreConversationArgs extends ConversationArgs {
  readonly isChat: boolean
  /** By which the marketplace knows where a conversation came from, or nothing. */
  readonly webtrackId: string
}

/** What the page "preArrangeConversation" is opened with. */
export interface PreArrangeConversationArgs extends ConversationArgs {
  readonly kind: ConversationType
}
