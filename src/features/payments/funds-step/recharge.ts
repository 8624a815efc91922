import type { Analytics } from '#core/analytics/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isWallet, type PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { MidChatFundsArgs } from '#data/funds-pages.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentQuestions } from '../charging/cashier.ts'
import { leastPaymentOf } from '../charging/least-payment.ts'
import type { FundsStepController, FundsStepEnd, FundsStepPlace } from './funds-step-controller.ts'
import type { FundsChoices } from './funds-step-state.ts'
import type { TalkPrices } from './talk-prices.ts'

interface Services {
  readonly analytics: Analytics
  readonly user: Pick<StoredUser, 'getStoredUser'>
  readonly methods: Pick<PaymentMethods, 'fetchPrimaryMethod'>
  readonly talkPrices: TalkPrices
}

/** In the middle of a chat whose time is over. */
export class Recharge implements FundsStepPlace {
  readonly source = 'mid_chat'
  readonly listing: Listing

  constructor(
    private readonly services: Services,
    private readonly args: MidChatFundsArgs,
  ) {
    this.listing = args.listing
    services.analytics.trackEvent('Recharge Modal Viewed')
    services.analytics.trackEvent('Add Funds MidChat Screen Viewed')
  }

  async find(): Promise<FundsChoices> {
    const { user, methods, talkPrices } = this.services
    const [tiles, mayPayLater, customer, primary] = await Promise.all([
      talkPrices.fetchPriceBuckets(this.listing.id),
      talkPrices.isPostPayAvailable(),
      user.getStoredUser(),
      // The chat is paid with one already.
      talkPrices.ifInTime(methods.fetchPrimaryMethod()),
    ])
    const minimum = leastPaymentOf(customer, this.listing.price ?? 0)
    const method = primary ?? this.args.method
    // The wallet can't pay later, and the chat doesn't wait long for a choice.
    return { tiles, minimum, isPostPayOffered: mayPayLater && !isWallet(method), method, offer: null }
  }

  report(end: FundsStepEnd) {
    const { analytics } = this.services
    if (end.type === 'chatEnded') {
      if (end.reason === 'consumerEndedRechargeTimeout') analytics.trackEvent('Recharge Modal Time Out')
      analytics.trackEvent('Recharge Modal Exited')
    } else if (end.type === 'payLater') {
      const payment_type = typeOf(end.method)
      analytics.trackEvent('Recharge Modal Completed', {
        source: this.source,
        recharge_method: 'postpay',
        payment_type,
      })
    } else if (end.type === 'paid') {
      const { method, amount, minutes, rechargeMethod } = end.payment
      analytics.trackEvent('Recharge Modal Completed', {
        source: this.source,
        recharge_method: rechargeMethod === 'priceBucket' ? 'price_bucket' : 'manual_input',
        payment_type: typeOf(method),
        price_bucket_minutes: minutes,
        amount,
      })
    }
  }
}

const typeOf = ({ chargeAccountType }: { chargeAccountType: string }) =>
  chargeAccountType === 'cc' ? 'credit_card' : 'paypal'

export const rechargeController = new Token<FundsStepController, [args: MidChatFundsArgs, ask: PaymentQuestions]>(
  'RechargeController',
)
