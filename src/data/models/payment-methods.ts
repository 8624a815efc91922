import {
  enumeration,
  flag,
  int,
  json,
  type Kind,
  key,
  list,
  map,
  masked,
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

export const CreditCardType = enumeration('CreditCardType', {
  amex: { json: 'AMEX', label: 'Amex' },
  visa: { json: 'Visa', label: 'Visa' },
  mastercard: { json: 'MasterCard', label: 'Mastercard' },
  dinersClub: { json: 'dinersclubintl', label: 'Diners Club' },
  discover: { json: 'Discover', label: 'Discover' },
  jcb: { json: 'jcb', label: 'Jcb' },
  unionpay: { json: 'unionpay', label: 'Unionpay' },
  hipercard: { json: 'hipercard', label: 'Hipercard' },
  elo: { json: 'elo', label: 'Elo' },
  maestro: { json: 'maestro', label: 'Maestro' },
  unknown: { json: 'unknown', label: '' },
})
export type CreditCardType = ValueOf<typeof CreditCardType>

/** The brand that a stored card names. */
export const creditCardTypeNamed = (name?: string | null) => CreditCardType.find('json', name) ?? 'unknown'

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

export class Address extends record('Address', {
  addressLine1: optional(text),
  addressLine2: optional(text),
  city: optional(text),
  stateCode: optional(text),
  postalCode: optional(text),
  countryCode: optional(text),
}) {}

/** A card as it is stored and updated. `expiration` is the month and the last digits of the year, such as "0527". */
export class CardDetail extends record('CardDetail', {
  last4Digits: optional(text),
  id: optional(int),
  creditCardType: optional(text),
  isPrimary: optional(flag),
  expiration: optional(text),
  isScanned: optional(flag),
  cvvCode: optional(masked(text)),
  fullNumber: optional(masked(text)),
  nameOnAccount: optional(text),
  eventSource: optional(text),
  deviceId: optional(text),
  token: optional(masked(text)),
  name: optional(text),
  address: optional(Address),
}) {}

export const UpdateCardRequest = wrapped('creditCard', CardDetail)

/** A field has one message or several. */
const messages: Kind<readonly string[]> = {
  ...list(text),
  read: (found) => list(text).read(typeof found === 'string' ? [found] : found),
}

/** Why a payment method was refused: for each field its messages. */
export class CardValidationResult extends record('CardValidationResult', {
  errors: optional(map(messages)),
  isValid: optional(flag),
}) {}

/** A stored card, or why there is none. */
export class CardResponse extends record('CardResponse', {
  creditCard: optional(CardDetail),
  ...CardValidationResult.fields,
}) {}

export class BillingAddress extends record('BillingAddress', { country: text, zip: text }) {}

/** A card as the card processor's own form hands it over: a token in place of its number. */
export class CheckoutComToken extends record('CheckoutComToken', {
  token: masked(text),
  scheme: text,
  expiryMonth: key('expiry_month', int),
  expiryYear: key('expiry_year', int),
  bin: text,
  last4: text,
  name: text,
  billingAddress: key('billing_address', BillingAddress),
  phone: optional(map(json)),
  type: text,
  expiresOn: key('expires_on', text),
}) {}

/** A new card: with its number, code and expiry if they were typed into the app, else with the processor's token. */
export class AddCardDetails extends record('AddCardDetails', {
  isPrimary: withDefault(flag, true),
  expiration: withDefault(text, ''),
  isScanned: withDefault(flag, false),
  cvvCode: optional(masked(text)),
  fullNumber: optional(masked(text)),
  nameOnAccount: text,
  eventSource: text,
  deviceId: text,
  address: Address,
  token: optional(masked(text)),
  checkoutComDeviceId: optional(text),
  checkoutComToken: optional(CheckoutComToken),
}) {}

export const AddCardRequest = wrapped('creditCard', AddCardDetails)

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
