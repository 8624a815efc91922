import { expect, test } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { PrequalifiedOffer } from './models/offers.ts'
import { offerBannerFromOffer } from './offer-banner.ts'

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
  expect(offerBannerFromOffer(offer, now)).toMatchObject({
    ...{ title: 'Add $20, get $5 more', redeemNow: 'Redeem Now' },
    ...{ expirationDetails: ends, expirationDate: date },
  })
})
