import type { SessionReason } from './models/chat-session.ts'
import type { Balance } from './models/funds.ts'
import type { Listing } from './models/listing.ts'
import type { OfferBanner } from './models/offers.ts'
import type { PaymentMethod } from './models/payment-methods.ts'

/** With an offer, a page charges only together with that one, and looks for no other. */
export interface AddFundsArgs {
  /** The screen that asks, for reports. */
  readonly source: string
  readonly method?: PaymentMethod
  readonly offer?: OfferBanner
}

/** What the account's own page is opened with. Its offer is plain data: one that a reload loses would bring nothing. */
export interface AddFundsExtra extends Omit<AddFundsArgs, 'offer'> {
  readonly offer?: object
}

/** Before a conversation with this advisor; without one, only an offer is redeemed. */
export interface FundsStepArgs extends AddFundsArgs {
  readonly isChat: boolean
  readonly listing?: Listing
}

/** What a page that adds funds answers. One that is left without a choice answers nothing. */
export type FundsOutcome =
  | { readonly type: 'fundsAdded' | 'payLater'; readonly method: PaymentMethod }
  /** The balance is null where the marketplace hasn't told it yet. */
  | { readonly type: 'fundsAddedWithOffer'; readonly balance: Balance | null }
  | { readonly type: 'offerNotQualified' }

export interface PaymentMethodArgs {
  readonly mode: 'select' | 'add' | 'update'
  readonly source: string
  /** Calls can't be paid with the phone's wallet. */
  readonly includeWallet?: boolean
  readonly preselected?: PaymentMethod
  readonly offer?: OfferBanner
}

/** In the middle of a chat, whose paid minutes end at `endsAt` by the marketplace's clock. */
export interface MidChatFundsArgs {
  readonly listing: Listing
  readonly method: PaymentMethod
  readonly endsAt: number
}

export interface MidChatFundsResult {
  readonly switchedToPostPay: boolean
  readonly addedSeconds: number
  /** Set when the customer, or the countdown, has ended the chat. */
  readonly endReason: SessionReason | null
}
