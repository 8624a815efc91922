import {
  enumeration,
  flag,
  int,
  key,
  list,
  optional,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'

/** What a customer pays with. `text` is the word for it in reports. */
export const PaymentType = enumeration('PaymentType', {
  cc: { code: 0, label: 'CC', text: 'credit_card' },
  paypal: { code: 1, label: 'PayPal', text: 'paypal' },
  other: { code: 2, label: 'Other', text: 'other' },
  applePay: { code: 3, label: 'ApplePay', text: 'apple' },
})
export type PaymentType = ValueOf<typeof PaymentType>

/** A card, an account or the phone's wallet that the customer can pay with. */
export class PaymentMethod extends record('PaymentMethod', {
  id: int,
  chargeAccountType: PaymentType.by('code').orElse('other'),
  email: optional(text),
  last4Digits: optional(text),
  creditCardType: optional(text),
  isPrimary: flag,
  expiredCard: optional(flag),
  /** Stands for the wallet during one payment: the marketplace doesn't know it. */
  isTemporal: withDefault(flag, false),
}) {}

export class PaymentMethodsResponse extends record('PaymentMethodsResponse', {
  paymentMethods: list(PaymentMethod),
  totalCount: key('TotalCount', int),
}) {}

export class PaymentMethodDTO extends record('PaymentMethodDTO', { id: int, isPrimary: withDefault(flag, true) }) {}

/** Makes a payment method the customer's default. */
export const PrimaryCardRequest = wrapped('paymentMethod', PaymentMethodDTO)
