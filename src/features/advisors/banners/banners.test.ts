import { expect, test } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { SessionFeeEligibility } from '#data/models/loyalty.ts'
import { PrequalifiedOffer } from '#data/models/offers.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import { waivedFeeStrip } from './waived-fee-banner.tsx'

const hour = 3_600_000

test.each([
  { left: 8 * 24 * hour, ends: '', date: '' },
  { left: 7 * 24 * hour, ends: '7 days left', date: '05/08/26' },
  { left: 20 * hour, ends: 'Ends today', date: '05/01/26' },
  { left: -2 * hour, ends: 'Ends today', date: '05/01/26' },
])('an offer that ends in $left ms says "$ends"', ({ left, ends, date }) => {
  const now = new Date(2026, 4, 1, 3).getTime()
  const offer = new PrequalifiedOffer({
    ...{ id: 1, tinyDescription: 'Add $20, get $5 more', terms: '', rewardType: 'money', rewardAmount: 5 },
    ...{ qualifierAmount: 20, expirationDate: DateTime.local(now + left) },
  })
  expect(offerBannerFromOffer(offer, now)).toMatchObject({ expirationDetails: ends, expirationDate: date })
})

test.each([
  { thresholdMinutes: 30, says: 'Session Fee waived on 30+ minutes!' },
  { tier: { tierName: 'clarity', manualEntry: false }, thresholdMinutes: 30, says: 'Connect to enjoy waived' },
  { tier: { tierName: 'clarity', manualEntry: false }, dailyThresholdMet: true, says: 'the rest of the day' },
  { tier: { tierName: 'clarity', manualEntry: true }, says: "You've earned" },
  { tier: { tierName: 'transcend', manualEntry: true }, says: 'Connect & enjoy' },
  { tier: { tierName: 'transcend', hiddenToUser: true }, thresholdMinutes: 30, says: null },
  { tier: { tierName: 'discover', manualEntry: false }, says: null },
] as const)('a waived session fee: $says', ({ says, ...eligibility }) => {
  const { tier, ...others } = eligibility as { tier?: object }
  const strip = waivedFeeStrip(
    new SessionFeeEligibility({ ...others, qualificationDetails: tier ? (tier as never) : null }),
  )
  if (says) expect(strip?.message).toContain(says)
  else expect(strip).toBeNull()
})
