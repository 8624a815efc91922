import type { Analytics } from '#core/analytics/index.ts'
import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import { PaymentType } from '#data/models/payment-methods.ts'

type SetupPaymentDetailsEvent = { type: 'opened' } | { type: 'paymentTypeSelected'; paymentType: PaymentType }

/** Offers customers without anything to pay with what they can add, and reports what they choose. */
export class SetupPaymentDetailsController extends ScreenController<
  SetupPaymentDetailsEvent,
  { readonly isWalletOffered: boolean }
> {
  constructor(analytics: Analytics, paymentMethods: PaymentMethods, isChat: boolean) {
    super({ isWalletOffered: false })
    this.handle({
      opened: async (_, emit) => {
        analytics.trackEvent(`${isChat ? 'Chat' : 'Call'} Setup - Payment Details Viewed`)
        // Calls can't be paid with it.
        if (!isChat) return
        try {
          emit({ isWalletOffered: await paymentMethods.canPayWithWallet() })
        } catch (error) {
          reportFault(error)
        }
      },
      paymentTypeSelected: ({ paymentType }) => {
        const { text } = PaymentType.of(paymentType)
        analytics.trackEvent('Payment Method Clicked', {
          payment_type: text,
          screen: isChat ? 'chat_setup' : 'call_setup',
        })
      },
    })
  }
}

export const setupPaymentDetailsController = new Token<SetupPaymentDetailsController, [isChat: boolean]>(
  'SetupPaymentDetailsController',
)
