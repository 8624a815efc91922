import { expect, test } from 'vitest'
import { Balance, BalanceValue, FeesResponse } from './funds.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'a fee quote': [
    FeesResponse,
    {
      data: {
        fees: {
          charges: [
            {
              name: 'Session Fee',
              amount: 0,
              discount: { originalAmount: 1.99, reason: 'clarity', displayText: 'Waived' },
              description: null,
            },
          ],
          legal: null,
        },
        totalAmount: 20,
        talkTime: { current: 0, estimated: 4 },
        offerSavingsAmount: null,
      },
    },
  ],
})

test('an unknown balance counts as none', () => {
  expect(new BalanceValue(Balance.fromJson({ monetary: 12.5 })).toJson()).toEqual({
    monetary: 12.5,
    offerPromotionMinutes: 0,
  })
})
