import { flag, int, key, list, optional, real, record, text } from '#core/values/index.ts'

class CheckPoint extends record('CheckPoint', { amount: int, points: int }) {}

export class RewardsProgress extends record('RewardsProgress', {
  /** The filled part of the bar, 0 to 1. */
  progress: real,
  checkPointList: key('rewards', list(CheckPoint)),
}) {}

class PointsConfig extends record('PointsConfig', { points: real }) {}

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

class AwardInfo extends record('AwardInfo', {
  activityId: optional(text),
  points: int,
  pointsStatus: optional(text),
  activityName: text,
}) {}

class RewardInfo extends record('RewardInfo', {
  rewardName: text,
  pointsStatus: optional(text),
  rewardId: text,
  points: int,
}) {}

class TransactionAttributes extends record('TransactionAttributes', { tags: optional(list(text)) }) {}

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
