import type { ConversationType } from './models/calls-and-arranged-chats.ts'
import type { Listing } from './models/listing.ts'
import type { PaymentMethod } from './models/payment-methods.ts'
import type { PhoneNumber } from './models/phones.ts'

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

/** What the page "confirmConversation" is opened with: an advisor who is free, or a place in line whose turn has come. */
export type ConfirmConversationArgs =
  | { readonly arrangedId: string }
  | (PreConversationArgs & {
      /** Set when the customer has just chosen to pay with the phone's wallet. */
      readonly wallet?: PaymentMethod
    })

/** What the page "arrangeConversation" is opened with. */
export interface ArrangeConversationArgs {
  readonly listing: Listing
  readonly type: ConversationType
  /** Set when the customer has just chosen to pay with the phone's wallet. */
  readonly wallet?: PaymentMethod
}

/** What the page "smsNotification" is opened with. */
export interface SmsNotificationArgs {
  /** The customer's phone, as the page below knows it. */
  readonly phone: PhoneNumber
}
