import { optional, real, record, text } from '#core/values/index.ts'
import { OfferBanner } from '#data/models/offers.ts'
import { PaymentMethod } from '#data/models/payment-methods.ts'
import { RechargeMethod } from '#data/models/top-ups.ts'

/** What a customer has confirmed: the amount that they see, and the method that they see. */
export class Payment extends record('Payment', {
  method: PaymentMethod,
  /** In dollars. The balance rises by it. */
  amount: real,
  /** The screen that charges, for the marketplace. */
  source: text,
  rechargeMethod: RechargeMethod,
  /** The talk time that the amount pays for, where that was shown. */
  minutes: optional(real),
  /** Is redeemed with this payment, or nothing is charged. */
  offer: optional(OfferBanner),
}) {
  /** Whether it does for what another payment is made. A chat that waits has to know how long it can go on. */
  servesFor({ offer, source }: Payment) {
    return (!offer || this.offer?.offer.id === offer.offer.id) && (this.source === source || source !== 'mid_chat')
  }
}

/** Pays with the phone's wallet this time. The marketplace doesn't store it. */
export const walletForOnce = new PaymentMethod({
  id: 0,
  chargeAccountType: 'applePay',
  isPrimary: false,
  isTemporal: true,
})
