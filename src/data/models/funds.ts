import { int, list, optional, real, record, text, withDefault, wrapped } from '#core/values/index.ts'
import { LoyaltyTierKey } from './loyalty.ts'

/** What the customer has, as a look-up or a top-up answers it. */
export class Balance extends record('Balance', {
  monetary: optional(real),
  offerPromotionMinutes: optional(int),
}) {}

/** The same with every number in place, for screens: `new BalanceValue(balance)`. */
export class BalanceValue extends record('BalanceValue', {
  monetary: withDefault(real, 0),
  offerPromotionMinutes: withDefault(int, 0),
}) {}

export class FeesRequest extends record('FeesRequest', { listingId: int, additionalFunds: optional(real) }) {}

/** Why a fee is lower than `originalAmount`, mostly for the customer's tier. */
export class Discount extends record('Discount', {
  originalAmount: optional(real),
  reason: optional(LoyaltyTierKey),
  displayText: optional(text),
}) {}

export class Fee extends record('Fee', {
  name: text,
  amount: real,
  discount: optional(Discount),
  description: optional(text),
}) {}

export class Fees extends record('Fees', { charges: list(Fee), legal: optional(text) }) {}

/** In minutes: what the balance pays for, and what the added funds buy besides. */
class TalkTime extends record('TalkTime', { current: int, estimated: int }) {}

/** What adding funds costs, and what it brings. */
export class FeesEnvelop extends record('FeesEnvelop', {
  fees: Fees,
  totalAmount: real,
  talkTime: TalkTime,
  offerSavingsAmount: optional(real),
}) {}

export const FeesResponse = wrapped('data', FeesEnvelop)
