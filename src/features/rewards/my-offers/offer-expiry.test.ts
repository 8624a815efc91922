import { expect, test } from 'vitest'
import { DateTime } from '#core/values/index.ts'
import { UserOffer } from '#data/models/user-offers.ts'
import { endsSoon, offerExpiryText } from './offer-expiry.ts'

const date = (text: string) => DateTime.fromJson(text)
const offer = (type: string, end: string, redeemed?: string) =>
  new UserOffer({
    type,
    startDate: date('2026-01-01T00:00:00'),
    endDate: date(end),
    redeemedDate: redeemed ? date(redeemed) : null,
  })

// It is ten past two in California.
const now = Date.parse('2026-12-01T22:10:00Z')

test.each([
  ['Loyalty', '2026-12-01T14:50:00', 'Expires in 1 hour'],
  ['Loyalty', '2026-12-01T15:00:00', 'Expires in 1 hour'],
  ['Loyalty', '2026-12-01T18:00:00', 'Expires in 4 hours'],
  ['Loyalty', '2026-12-02T00:00:00', 'Expires in 1 day'],
  ['Loyalty', '2026-12-04T09:00:00', 'Expires in 3 days'],
  ['Loyalty', '2026-12-01T14:00:00', 'Expired'],
  ['SystemOffer', '2026-12-02T00:30:00', 'Expires in 10 hours'],
  ['SystemOffer', '2026-12-02T20:10:00', 'Expires in 1 days'],
  ['PromotionCampaign', '2026-12-01T00:00:00', 'Expired'],
])('an open %s until %s says "%s"', (type, end, text) => {
  expect(offerExpiryText(offer(type, end), 'available', now)).toBe(text)
})

test.each([
  ['AdvisorFreeMinutes', '2026-11-30T09:00:00', '2026-11-28T09:00:00', 'Expired 11/30/2026'],
  ['AdvisorFreeMinutes', '2026-12-04T09:00:00', '2026-11-30T09:00:00', 'Redeemed 11/30/2026'],
  ['AdvisorFreeMinutes', '2026-12-04T09:00:00', undefined, 'Expired'],
  ['SystemOffer', '2026-12-04T09:00:00', '2026-11-30T23:00:00', 'Redeemed 11/30/2026'],
  ['SystemOffer', '2026-11-04T09:00:00', '2026-11-03T23:00:00', 'Expired'],
  ['Loyalty', '2026-11-04T09:00:00', undefined, 'Expired'],
])('a past %s until %s, used on %s, says "%s"', (type, end, redeemed, text) => {
  expect(offerExpiryText(offer(type, end, redeemed), 'past', now)).toBe(text)
})

test('days are counted by the calendar, also when the clocks change', () => {
  const evening = Date.parse('2027-03-15T01:00:00Z')
  expect(offerExpiryText(offer('Loyalty', '2027-03-15T00:00:00'), 'available', evening)).toBe('Expires in 1 day')
})

test.each([
  ['2026-12-03T23:00:00', true],
  ['2026-12-04T01:00:00', false],
])('an open offer until %s is marked: %s', (end, isMarked) => {
  expect(endsSoon(offer('Loyalty', end), 'available', now)).toBe(isMarked)
})
