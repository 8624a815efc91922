import {
  DateTime,
  enumeration,
  flag,
  int,
  type Kind,
  key,
  list,
  optional,
  real,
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

export class LoyaltyTierData extends record('LoyaltyTierData', {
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

export class LoyaltyPoint extends record('LoyaltyPoint', {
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

export class CheckPoint extends record('CheckPoint', { amount: int, points: int }) {}

export class RewardsProgress extends record('RewardsProgress', {
  /** The filled part of the bar, 0 to 1. */
  progress: real,
  checkPointList: key('rewards', list(CheckPoint)),
}) {}

export class RewardsEventsRequest extends record('RewardsEventsRequest', { events: list(text) }) {}

export class PointsConfig extends record('PointsConfig', { points: real }) {}

/** A way to earn points. */
export class LoyaltyActivity extends record('LoyaltyActivity', {
  pointsConfig: PointsConfig,
  description: key('enduserActivityDescriptionHtml', text),
  shortDescription: key('enduserActivityShortDescription', text),
  isActive: optional(flag),
  activityId: text,
  id: optional(text),
  activityName: optional(text),
  iconURL: optional(text),
  isRecurring: flag,
}) {}

/** Lists come whole: what the service says about further pages is never asked for. */
const paging = { total: optional(int), nextCursor: optional(int), more: optional(flag) }

export class LoyaltyActivitiesResponse extends record('LoyaltyActivitiesResponse', {
  activities: list(LoyaltyActivity),
  ...paging,
}) {}

/** Something that points buy. Its HTML may hold the placeholder {{POINTS}}. */
export class LoyaltyReward extends record('LoyaltyReward', {
  id: optional(text),
  rewardId: text,
  rewardName: text,
  pointsToBeRedeemed: real,
  highlightUserReward: flag,
  rewardValue: optional(text),
  isActive: optional(flag),
  confirmation: key('enduserRewardConfirmationHtml', text),
  postConfirmation: key('enduserRewardPostConfirmationHtml', text),
  shortDescription: key('enduserRewardShortDescription', optional(text)),
}) {}

export class LoyaltyRedeemRewardResponse extends record('LoyaltyRedeemRewardResponse', { redeemSuccess: flag }) {}

export class AwardInfo extends record('AwardInfo', {
  activityId: optional(text),
  points: int,
  pointsStatus: optional(text),
  activityName: text,
}) {}

export class RewardInfo extends record('RewardInfo', {
  rewardName: text,
  pointsStatus: optional(text),
  rewardId: text,
  points: int,
}) {}

export class TransactionAttributes extends record('TransactionAttributes', { tags: optional(list(text)) }) {}

/** Points that were earned, with an `awardInfo`, or spent, with a `rewardInfo`. */
export class LoyaltyTransaction extends record('LoyaltyTransaction', {
  memberId: key('member_id', optional(text)),
  id: text,
  awardInfo: optional(AwardInfo),
  rewardInfo: optional(RewardInfo),
  status: text,
  createdDate: text,
  transactionAttributes: optional(TransactionAttributes),
}) {}

export class LoyaltyTransactionsResponse extends record('LoyaltyTransactionsResponse', {
  transactions: list(LoyaltyTransaction),
  ...paging,
}) {}

export class Streak extends record('Streak', { daysInStreak: optional(int), lastActivityDate: optional(text) }) {}

export class StreakResponse extends record('StreakResponse', {
  streak: key('data', optional(Streak)),
  code: optional(text),
}) {}

export class RewardEnabled extends record('RewardEnabled', { enabled: flag }) {}

export const TierName = enumeration('TierName', {
  clarity: 'Clarity',
  transcend: 'Transcend',
  discover: 'Discover',
  awaken: 'Awaken',
})
export type TierName = ValueOf<typeof TierName>

export class QualificationDetails extends record('QualificationDetails', {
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
