import {
  DateTime,
  enumeration,
  flag,
  int,
  list,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'
import { Fees } from './funds.ts'
import { CustomerFeedback, CustomerTechnicalFeedback } from './session-feedback.ts'

/** What a transaction is for. It travels by its label, in technical feedback by `code`, in paths by name. */
export const MajorType = enumeration('MajorType', {
  chat: { label: 'Chat', code: 4 },
  call: { label: 'Call', code: 0 },
})
export type MajorType = ValueOf<typeof MajorType>

/** An entry of the customer's history. */
export class Transaction extends record('Transaction', {
  id: int,
  /** In dollars. It may be negative. */
  amount: real,
  currency: text,
  date: DateTime,
  description: text,
  listingTitle: optional(text),
  serviceRate: withDefault(text, '$0.00'),
  buyerUserId: int,
  isRateable: withDefault(flag, false),
  // Whatever isn't a chat counts as a call.
  majorType: MajorType.by('label').orElse('call'),
  sellerUserId: withDefault(int, 0),
  customerId: withDefault(int, 0),
  customerName: optional(text),
  advisorId: withDefault(int, 0),
  /** The listing of the session. An entry with 0 has no details. */
  serviceId: withDefault(int, 0),
  transactionReferenceId: withDefault(int, 0),
  advisorName: withDefault(text, ''),
  customerTechnicalFeedback: optional(CustomerTechnicalFeedback),
  customerFeedback: optional(CustomerFeedback),
}) {}

/** A session that ended lately. */
export class ConversationTransaction extends record('ConversationTransaction', {
  advisorId: int,
  listingId: int,
  advisorName: text,
  pictureUrl: text,
  advisorProfileUrl: text,
  conversationDate: DateTime,
  sessionId: int,
  sessionType: text,
}) {}

/** Times are minutes, amounts dollars. */
const session = {
  id: int,
  listingId: int,
  advisorId: int,
  consumerId: int,
  consumerName: optional(text),
  consumerNickname: optional(text),
  startDate: DateTime,
  startDateFormatted: optional(text),
  startTimeFormatted: optional(text),
  endDate: DateTime,
  endTimeFormatted: optional(text),
  timeZone: optional(text),
  totalTime: withDefault(int, 0),
  offerTime: withDefault(int, 0),
  offerDescription: withDefault(text, ''),
  rate: real,
}

/** A payment during a chat. */
export class TavelPayDetail extends record('TavelPayDetail', {
  payDate: DateTime,
  payAmount: real,
  minutesPaid: int,
  cardType: optional(text),
  cardNumberLast4Digits: optional(text),
  payPalEmail: optional(text),
}) {}

export class ChatDetailTransaction extends record('ChatDetailTransaction', {
  ...session,
  balanceUsed: real,
  sessionCost: real,
  platformFee: optional(real),
  transactionIsRateable: flag,
  postPayType: optional(text),
  tavelPayDetails: optional(list(TavelPayDetail)),
  fees: optional(Fees),
}) {}

export const ChatDetailTransactionResponse = wrapped('chatDetail', ChatDetailTransaction)

export class CallDetailTransaction extends record('CallDetailTransaction', {
  ...session,
  sessionCost: real,
  platformFee: optional(real),
  commission: optional(real),
  advisorEarnings: optional(real),
  hideAdvisorFinancialDetails: optional(flag),
  hideFinancialDetails: optional(flag),
  balanceUsed: optional(real),
  balanceUsedDate: optional(DateTime),
  transactionIsRateable: optional(flag),
  feedbackIsQualifiedForDisplay: optional(flag),
  bonusIsApplicable: optional(flag),
  autoReloadTotal: optional(real),
  autoReloadBalanceLeft: optional(real),
  fees: optional(Fees),
}) {}

export const CallDetailTransactionResponse = wrapped('callDetail', CallDetailTransaction)

/** What a fee was before a credit on it, and why there is one. */
export class CreditResponseCredits extends record('CreditResponseCredits', {
  originalAmount: optional(real),
  reason: optional(text),
  displayText: optional(text),
}) {}

class CreditResponse extends record('CreditResponse', {
  userId: optional(int),
  creditAmount: optional(real),
  credits: optional(list(optional(CreditResponseCredits))),
}) {}

export const CreditResponseWrapper = wrapped('data', optional(CreditResponse))
