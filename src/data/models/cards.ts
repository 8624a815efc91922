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
  /** A stored card comes without its number, and goes back with this word in its place. */
  fullNumber: withDefault(masked(text), 'FullNumber'),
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

class BillingAddress extends record('BillingAddress', { country: text, zip: text }) {}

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
