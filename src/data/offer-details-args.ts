import type { Balance } from './models/funds.ts'
import type { OfferBanner } from './models/offers.ts'

/** How far an offer has come when its page opens. */
export type OfferDetailsStart =
  /** `returnsBack`: the page that shows the offer is the way on, so its button leads back there. */
  | { readonly type: 'shown'; readonly returnsBack: boolean }
  | { readonly type: 'redeemed'; readonly balance: Balance | null }
  | { readonly type: 'notQualified' }

export interface OfferDetailsArgs {
  readonly offerBanner: OfferBanner
  /** Without it, the offer is shown. */
  readonly subState?: OfferDetailsStart
}
