import { expect, test } from 'vitest'
import { Loyalty, LoyaltyTier, SessionFeeEligibility, StreakResponse, TierType } from './loyalty.ts'
import { LoyaltyActivitiesResponse, LoyaltyTransactionsResponse } from './points-and-rewards.ts'
import { testRoundTrips } from './test-round-trip.ts'

const tier = {
  id: 'zrl_gold',
  name: 'Awaken',
  minimumPoints: 1000,
  pointsToNextTier: 3760,
  expiration: '2027-12-31T23:59:59.000Z',
  upgradedDate: '2026-03-04T10:20:30.123456',
  lowestTier: false,
  notifyTierUpgrade: true,
  highestTier: false,
}

testRoundTrips({
  'a membership': [
    Loyalty,
    {
      uid: '1042',
      tiers: { current: tier, next: null },
      enrolledOn: '2025-01-01',
      points: { available: 1240, redeemed: 0, pending: 60, awarded: 1240, tierQualified: 1240, pointsExpiration: null },
    },
  ],
  'points earned and spent': [
    LoyaltyTransactionsResponse,
    {
      transactions: [
        {
          member_id: 'm1',
          id: 't1',
          awardInfo: { activityId: 'a1', points: 50, pointsStatus: 'Awarded', activityName: 'Chat reading' },
          rewardInfo: null,
          status: 'Complete',
          createdDate: '2026-12-01T08:00:00',
          transactionAttributes: { tags: ['Reading'] },
        },
      ],
      total: 1,
      nextCursor: null,
      more: false,
    },
  ],
  'a streak': [StreakResponse, { data: { daysInStreak: 3, lastActivityDate: '2026-12-30' }, code: 'success' }],
  'a waived fee': [
    SessionFeeEligibility,
    {
      frequencyType: 'Daily',
      dailyThresholdMet: true,
      thresholdMinutes: 10,
      userSegment: 'HighValue',
      qualificationDetails: { tierName: 'Clarity', tierPoints: 5000, manualEntry: false, hiddenToUser: null },
    },
  ],
})

test('a membership needs little more than its member', () => {
  expect(Loyalty.fromJson({ uid: '7', tiers: {} })).toMatchObject({ points: null, tiers: { current: null } })
  expect(LoyaltyActivitiesResponse.fromJson({ activities: [] }).activities).toEqual([])
})

test('tiers are known to customers by other names, and new ones are refused', () => {
  expect(TierType.members.map((type) => TierType.of(type).key)).toEqual(['discover', 'awaken', 'clarity', 'transcend'])
  expect(() => LoyaltyTier.fromJson({ current: { ...tier, id: 'zrl_ruby' } })).toThrow(
    'LoyaltyTier.current.id: `zrl_ruby` is not one of the supported values: zrl_silver, zrl_gold, zrl_platinum, zrl_diamond',
  )
})
