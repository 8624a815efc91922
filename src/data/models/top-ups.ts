import {
  asText,
  enumeration,
  flag,
  int,
  type Kind,
  key,
  list,
  masked,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'

/** Why a top-up was refused. */
export class BadResponseBalance extends record('BadResponseBalance', {
  message: optional(text),
  errorCode: optional(int),
  code: optional(text),
  errorMessage: optional(text),
  displayChangePaymentMethodPopUp: optional(flag),
}) {}

/** An amount that customers can choose, and the minutes that it pays for. */
export class UserPriceBucket extends record('UserPriceBucket', {
  boxOrder: int,
  totalPrice: real,
  minuteQuantity: int,
  isDefault: key('default', flag),
}) {}

export class PriceBuckets extends record('PriceBuckets', {
  isAddFundsRequired: flag,
  userPriceBuckets: list(UserPriceBucket),
}) {}

/** How an amount was chosen. Top-ups tell it by `code`, pay-later sessions by name. */
export const RechargeMethod = enumeration('RechargeMethod', {
  unknown: { code: 0 },
  manualInput: { code: 1 },
  priceBucket: { code: 2 },
  postPay: { code: 3 },
})
export type RechargeMethod = ValueOf<typeof RechargeMethod>

export class AdditionalFundsInfo extends record('AdditionalFundsInfo', {
  priceBucketMinutes: optional(text),
  source: text,
  rechargeMethod: RechargeMethod.by('code'),
}) {}

/** The platforms, by the numbers that top-ups have for them. */
const EventSource = enumeration('EventSource', { ios: 8, android: 10, unknown: -1 })

/** Charges a stored payment method, `userAccountId`. */
export class AddFundsRequest extends record('AddFundsRequest', {
  amount: asText(real),
  cvvCode: optional(masked(text)),
  userAccountId: asText(int),
  usePrimaryAccount: withDefault(asText(flag), false),
  eventSource: EventSource,
  offerId: optional(int),
  additionalFundsInfo: AdditionalFundsInfo,
  checkoutComDeviceId: optional(text),
}) {}

/** Whether the customer may chat first and pay later. */
class ChatPostPayEligibility extends record('ChatPostPayEligibility', {
  id: optional(int),
  isAvailable: key('isUserEligibleForChatPostPay', withDefault(flag, false)),
  useTavelPay: key('useNewTavelPay', withDefault(flag, false)),
}) {}

export const PostPayEligibilityResponse = wrapped('chatPostPayEligibility', ChatPostPayEligibility)

/** A line of the wallet's payment sheet. */
export class WalletSummaryItem extends record('WalletSummaryItem', {
  label: text,
  amount: text,
  type: withDefault(text, 'total'),
  status: withDefault(text, 'unknown'),
}) {}

/** Dollars that travel as cents. 19.99 times 100 is a little less than 1999, so they are rounded. */
const inCents: Kind<number> = {
  ...real,
  read: (json) => int.read(json) / 100,
  write: (dollars) => Math.round(dollars * 100),
}

export class AddFundsPayment extends record('AddFundsPayment', {
  amount: inCents,
  currency: withDefault(text, 'USD'),
  clientIp: text,
  iovationDeviceId: text,
}) {}

class WalletPaymentHeader extends record('WalletPaymentHeader', {
  publicKeyHash: text,
  ephemeralPublicKey: text,
  transactionId: text,
}) {}

/** The wallet's leave to charge the customer, for the marketplace to redeem. */
export class WalletPaymentData extends record('WalletPaymentData', {
  data: masked(text),
  signature: masked(text),
  header: masked(WalletPaymentHeader),
  version: text,
}) {}

export class WalletPayRequest extends record('WalletPayRequest', {
  paymentInfo: AddFundsPayment,
  paymentData: WalletPaymentData,
}) {}
