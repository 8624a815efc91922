import type { LoyaltyActivity, LoyaltyReward } from '#data/models/points-and-rewards.ts'

/** A way to earn points, or something that points buy. */
export interface VixoRewardsTileModel {
  readonly id: string
  readonly title: string
  /** What the tile's button says. */
  readonly ctaText: string
  readonly htmlDescription: string
  /** Once it was redeemed. */
  readonly htmlRedeemedDescription: string
  readonly isRecurring: boolean
  /** It can be opened. */
  readonly isEnabled: boolean
  /** Its price; 0 where nothing can be redeemed. */
  readonly pointsToBeRedeemed: number
  readonly iconUrl: string | null
}

const pointsText = (points: number) => (points === 1 ? '1 point' : `${Math.trunc(points)} points`)

export const tileOfActivity = (activity: LoyaltyActivity): VixoRewardsTileModel => ({
  id: activity.activityId,
  title: activity.shortDescription,
  ctaText: pointsText(activity.pointsConfig.points),
  htmlDescription: activity.description,
  htmlRedeemedDescription: '',
  isRecurring: activity.isRecurring,
  isEnabled: true,
  pointsToBeRedeemed: 0,
  iconUrl: activity.iconURL,
})

export function tileOfReward(reward: LoyaltyReward): VixoRewardsTileModel {
  const { pointsToBeRedeemed: points } = reward
  const withPoints = (html: string) => html.replaceAll('{{POINTS}}', points.toFixed(0))
  return {
    id: reward.rewardId,
    title: reward.rewardName,
    ctaText: points > 0 ? pointsText(points) : 'View Details',
    htmlDescription: withPoints(reward.confirmation),
    htmlRedeemedDescription: withPoints(reward.postConfirmation),
    isRecurring: false,
    isEnabled: reward.highlightUserReward,
    pointsToBeRedeemed: Math.trunc(points),
    iconUrl: null,
  }
}
