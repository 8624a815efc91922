import { flag, int, masked, optional, record, text, withDefault, wrapped } from '#core/values/index.ts'
import { PaymentType } from './payment-methods.ts'

/** Asks PayPal for a token, and brings it. */
export class PayPalToken extends record('PayPalToken', {
  userId: int,
  returnUrl: optional(text),
  cancelUrl: optional(text),
  token: optional(masked(text)),
}) {}

export const PayPalTokenRequest = wrapped('paypalToken', PayPalToken)
export const PayPalTokenResponse = PayPalTokenRequest

/** A PayPal account to be stored, after the customer has agreed there. */
export class PayPalAccount extends record('PayPalAccount', {
  paypalExpressCheckoutToken: masked(text),
  eventSource: text,
  isPrimary: withDefault(flag, true),
  chargeAccountType: withDefault(PaymentType.by('code'), 'paypal'),
}) {}

export const PayPalAccountRequest = wrapped('paymentMethod', PayPalAccount)
