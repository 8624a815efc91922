import { expect, test } from 'vitest'
import { Offer, OfferBanner, PrequalifiedOfferResponse, type RewardOffer, SpecialOfferResponse } from './offers.ts'
import { testRoundTrips } from './test-round-trip.ts'
import { UserOfferResults } from './user-offers.ts'

const reward = {
  id: 302,
  expirationDate: '2026-12-31T23:59:59.000Z',
  tinyDescription: 'Add $20, get $5 more',
  terms: 'Once.',
  rewardType: 1,
  rewardAmount: 5,
  qualifierAmount: 20,
}
const special = {
  ...reward,
  rewardType: 5,
  shortDescription: 'Your first 3 minutes are free',
  isOfferAssociatedAndNotRewarded: true,
  isOptInOffer: true,
  token: 'b4f1',
}
const banner = {
  offer: { ...reward, rewardType: 'money' },
  title: 'Add $20, get $5 more',
  details: 'Once.',
  expirationDetails: '2 days left',
  expirationDate: '12/31/26',
  redeemNow: 'Redeem Now',
  isPrequalified: true,
}
const userOffer = {
  type: 'SystemOffer',
  title: null,
  description: 'Add $20, get $5 more',
  startDate: '2026-12-01T00:00:00.000',
  endDate: '2026-12-31T23:59:59.000',
  redeemedDate: null,
  offerCampaignGuid: null,
  offerId: 302,
  freeMinutes: 0,
  isRetentionOffer: true,
  listingInfo: null,
  offerBanner: banner,
}

testRoundTrips({
  'an offer for everybody': [SpecialOfferResponse, { specialOffer: special }],
  'offers to redeem': [PrequalifiedOfferResponse, { prequalifiedOffers: [reward] }],
  "a page of the customer's offers": [
    UserOfferResults,
    { data: [userOffer], limit: 20, pageNumber: 1, total_count: 1 },
  ],
  'free minutes': [
    Offer,
    {
      freeMinutes: 3,
      expireInDays: 2,
      listingInfo: { id: 7, name: 'Mira Vale', description: null, listingTitle: 'Tarot', profilePictureUrl: null },
    },
  ],
})

test('no offer is an answer, half an offer is none', () => {
  expect(SpecialOfferResponse.read({})).toBeNull()
  expect(PrequalifiedOfferResponse.read({ prequalifiedOffers: null })).toBeNull()
  expect(() => SpecialOfferResponse.read({ specialOffer: reward })).toThrow('.specialOffer.shortDescription: expected')
})

test('a reward that nobody knows yet loses neither the offer nor the list around it', () => {
  const [offer] = PrequalifiedOfferResponse.read({ prequalifiedOffers: [{ ...reward, rewardType: 7 }] })!
  expect(offer!.rewardType).toBe('undefined')
  const points = { ...userOffer, offerBanner: { ...banner, offer: { ...banner.offer, rewardType: 'points' } } }
  expect(UserOfferResults.fromJson({ data: [points] }).offers![0]!.offerBanner!.offer.rewardType).toBe('undefined')
})

test('a banner takes any kind of offer, and no secret of it reaches the logs', () => {
  const offer = SpecialOfferResponse.read({ specialOffer: special })!
  const own: RewardOffer = offer
  expect(String(OfferBanner.fromJson(banner).with({ offer: own }))).toContain('token: *****')
})
