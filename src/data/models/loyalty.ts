import {
  DateTime,
  enumeration,
  flag,
  int,
  type Kind,
  key,
  list,
  optional,
  record,
  text,
  type ValueOf,
} from '#core/values/index.ts'

/** A tier as customers know it. The configuration may bring other ones: they survive, and match none of the four. */
export type LoyaltyTierKey = 'discover' | 'awaken' | 'clarity' | 'transcend' | (string & {})
export const LoyaltyTierKey: Kind<LoyaltyTierKey> = text

/** A tier as the loyalty service knows it. */
export const TierType = enumeration('TierType', {
  silver: { json: 'zrl_silver', key: 'discover' },
  gold: { json: 'zrl_gold', key: 'awaken' },
  platinum: { json: 'zrl_platinum', key: 'clarity' },
  diamond: { json: 'zrl_diamond', key: 'transcend' },
})
export type TierType = ValueOf<typeof TierType>

class LoyaltyTierData extends record('LoyaltyTierData', {
  type: key('id', TierType),
  name: text,
  minimumPoints: int,
  pointsToNextTier: optional(int),
  expiration: optional(DateTime),
  upgradedDate: optional(DateTime),
  lowestTier: optional(flag),
  notifyTierUpgrade: flag,
  highestTier: optional(flag),
}) {}

export class LoyaltyTier extends record('LoyaltyTier', {
  current: optional(LoyaltyTierData),
  next: optional(LoyaltyTierData),
}) {}

class LoyaltyPoint extends record('LoyaltyPoint', {
  available: int,
  redeemed: int,
  pending: int,
  awarded: int,
  tierQualified: int,
  pointsExpiration: optional(text),
}) {}

/** The customer's membership of the loyalty programme. */
export class Loyalty extends record('Loyalty', {
  uid: text,
  tiers: LoyaltyTier,
  enrolledOn: optional(text),
  points: optional(LoyaltyPoint),
}) {}

export class RewardsEventsRequest extends record('RewardsEventsRequest', { events: list(text) }) {}

export class Streak extends record('Streak', { daysInStreak: optional(int), lastActivityDate: optional(text) }) {}

export class StreakResponse extends record('StreakResponse', {
  streak: key('data', optional(Streak)),
  code: optional(text),
}) {}

export class RewardEnabled extends record('RewardEnabled', { enabled: flag }) {}

const TierName = enumeration('TierName', {
  clarity: 'Clarity',
  transcend: 'Transcend',
  discover: 'Discover',
  awaken: 'Awaken',
})

class QualificationDetails extends record('QualificationDetails', {
  tierName: optional(TierName),
  tierPoints: optional(int),
  manualEntry: optional(flag),
  hiddenToUser: optional(flag),
}) {}

export const UserSegment = enumeration('UserSegment', {
  high: 'HighValue',
  medium: 'MediumValue',
  low: 'LowValue',
  vip: 'vip',
})
export type UserSegment = ValueOf<typeof UserSegment>

/** Whether the customer talks without the session's fee. */
export class SessionFeeEligibility extends record('SessionFeeEligibility', {
  frequencyType: optional(text),
  dailyThresholdMet: optional(flag),
  thresholdMinutes: optional(int),
  userSegment: optional(UserSegment),
  qualificationDetails: optional(QualificationDetails),
}) {}
