import { expect, test } from 'vitest'
import { SessionFeeEligibility } from '#data/models/loyalty.ts'
import { waivedFeeStrip } from './waived-fee-banner.tsx'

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
