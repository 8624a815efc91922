import type { PageStack } from '#core/navigation/index.ts'
import type { PreArrangeConversationArgs, PreConversationArgs } from '#data/conversation-args.ts'
import type { AvailabilityStatus } from '#data/models/advisor-status.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'

/** What a tap on an advisor's chat or call leads to: a conversation now, one that is arranged for later, or nothing. */
export function conversationFor(availability: AvailabilityStatus | null | undefined): 'now' | 'arrange' | null {
  const { status, action } = availability ?? { status: 'offline', action: null }
  if (action === 'arrange' || action === 'appointment') return 'arrange'
  return status === 'available' && action === null ? 'now' : null
}

interface Wish {
  readonly listing: Listing
  readonly kind: ConversationType
  /** The screen that the customer comes from. */
  readonly source: string
  /** By which the marketplace knows where a conversation came from. */
  readonly webtrackId?: string
  /** The customer is back. */
  readonly onDone?: () => void
}

/** Opens the way to a chat or a call with an advisor, and tells which: nothing opens where the advisor can't be reached. */
export function startConversation(navigation: PageStack, { listing, kind, source, webtrackId = '', onDone }: Wish) {
  const next = conversationFor(listing.availability?.[kind])
  if (next === 'now') {
    const extra: PreConversationArgs = { listing, isChat: kind === 'chat', source, webtrackId, onDone }
    void navigation.pushNamedRoute('preConversation', { extra })
  } else if (next === 'arrange') {
    const extra: PreArrangeConversationArgs = { listing, kind, source, onDone }
    void navigation.pushNamedRoute('preArrangeConversation', { extra })
  }
  return next
}
