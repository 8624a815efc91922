import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { AvailabilityStatus, Listing } from '#data/models/listing.ts'

/** What a tap on an advisor's chat or call leads to: a conversation now, one that is arranged for later, or nothing. */
export function conversationFor(availability: AvailabilityStatus | null | undefined): 'now' | 'arrange' | null {
  const { status, action } = availability ?? { status: 'offline', action: null }
  if (action === 'arrange' || action === 'appointment') return 'arrange'
  return status === 'available' && action === null ? 'now' : null
}

interface ConversationArgs {
  readonly listing: Listing
  /** The screen that the customer comes from. */
  readonly source: string
  /** Called when the customer is back from it. */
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
