import type { OfferBanner } from '#data/models/offers.ts'
import { PaymentMethod } from '#data/models/payment-methods.ts'
import type { RechargeMethod } from '#data/models/top-ups.ts'

/** What a customer has confirmed: the amount that they see, and the method that they see. */
export interface Payment {
  readonly method: PaymentMethod
  /** In dollars. The balance rises by it. */
  readonly amount: number
  /** The screen that charges, for the marketplace. */
  readonly source: string
  readonly rechargeMethod: RechargeMethod
  /** The talk time that the amount pays for, where that was shown. */
  readonly minutes?: number
  /** Is redeemed with this payment, or nothing is charged. */
  readonly offer?: OfferBanner | null
}

/** Pays with the phone's wallet this time. The marketplace doesn't store it. */
export const walletForOnce = new PaymentMethod({
  id: 0,
  chargeAccountType: 'applePay',
  isPrimary: false,
  isTemporal: true,
})
