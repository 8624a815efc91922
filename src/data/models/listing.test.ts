import { expect, test } from 'vitest'
import { ChatCallAvailability } from './advisor-status.ts'
import { AdvisorListings, Listing, ListingV2 } from './listing.ts'
import { testRoundTrips } from './test-round-trip.ts'

const advisor = { id: 70, name: 'Mira Vale', isNew: false, optedIntoOffers: true, dateOfJoin: '2019-05-01' }
const part = (status: string, action: string | null = null) => ({ status, action })
const card = { id: 7, name: 'Mira Vale' }

testRoundTrips({
  'a page of listings': [
    AdvisorListings,
    {
      data: [
        {
          isChatEnabled: true,
          id: 7,
          callAvailability: 1,
          introVideo: null,
          chatAvailability: 3,
          serviceRate: '$4.99',
          bestMatchQuestion: null,
          serviceRateAmount: 4.99,
          name: 'Mira Vale',
          description: 'Cards and plain words',
          salespitch: 'Ask me',
          title: 'Tarot',
          pricePerMinute: 4.99,
          starRating: 4.5,
          reviewCount: 812,
          averageRating: 4.6,
          profilePictureUrl: '/sandbox/pictures/7.svg',
          approachPictureUrl: null,
          backgroundPictureUrl: null,
          pictureURL: null,
          categoryId: 588,
          categoryName: 'Tarot Readers',
          parentCategoryName: null,
          featuredCategoryId: null,
          featuredListingBidId: null,
          lastContactedDate: null,
          points: null,
          lifetimeTransactionCount: 9120,
          isFavorite: true,
          offer: { shortDescription: '3 min free', longDescription: null, rewardType: 5, pitchType: null },
          listingDetailsUrl: null,
          extension: '4021',
          isPingEnabled: false,
          advisor,
          status: 'available',
          availability: { chat: part('busy', 'arrange'), call: part('available') },
          tags: ['New'],
        },
      ],
      limit: 20,
      pageNumber: 1,
      total_count: 1,
    },
  ],
})

const pair = (chat: object, call: object) => ({ chat, call })
test.each([
  [pair(part('offline'), part('available')), undefined, [1, 1], 'available'],
  [pair(part('busy', 'arrange'), part('busy', 'arrange')), undefined, [3, 3], 'busy'],
  [pair(part('offline'), part('offline', 'appointment')), undefined, [12, 1], 'offline'],
  [pair(part('offline'), part('offline')), undefined, [12, 1], 'busy'],
  [{ chat: part('busy') }, undefined, [12, 3], 'busy'],
  [1, 3, [1, 3], 'available'],
  [12, undefined, [12, 0], 'busy'],
  [10, 1, [10, 1], 'available'],
])('a card with availability %j and chat code %s', (availability, chatAvailability, codes, status) => {
  const json = Object.freeze({ ...card, availability, chatAvailability })
  const listing = Listing.fromJson(json)
  expect([listing.callAvailability, listing.chatAvailability]).toEqual(codes)
  expect(listing.status).toBe(status)
  expect(listing.equals(Listing.fromJson(json))).toBe(true)
})

test('codes and texts mean the same', () => {
  expect(Listing.fromJson({ ...card, availability: 2, chatAvailability: 3 }).availability?.toJson()).toEqual(
    pair(part('busy', 'arrange'), part('busy', 'mail')),
  )
})

test('a card without an advisor gets one, if it tells whether they are there', () => {
  const json = { ...card, advisorId: 70 }
  expect(Listing.fromJson(json)).toMatchObject({ advisor: null, status: null })
  expect(Listing.fromJson({ ...json, availability: {} }).advisor).toMatchObject({ id: 70, name: 'Mira Vale' })
  expect(() => Listing.fromJson({ ...json, availability: 'here' })).toThrow('Listing.availability: expected')
})

test('words that nobody knows yet: no action, and no service', () => {
  const availability = pair(part('dreaming', 'knock'), part('available'))
  const listing = Listing.fromJson({ ...card, availability })
  expect(listing.availability?.chat).toMatchObject({ status: 'offline', action: null })
  const gone = listing.withAvailability(ChatCallAvailability.fromJson({}))
  expect(gone.status).toBe('busy')
})

test('a profile turns into the listing that it belongs to', () => {
  const profile = ListingV2.read({
    data: { listingId: 7, salespitch: 'Ask me', introVideo: '/a.mp4', starRating: 4, schedule: [{}], advisor },
  })
  expect(profile).toMatchObject({ title: '', reviewCount: 0, isFavorite: false })
  expect(profile.toAdvisorListing()).toMatchObject({
    id: 7,
    salesPitch: 'Ask me',
    introVideo: '/a.mp4',
    starRating: 4,
    isChatEnabled: false,
    name: null,
    status: null,
  })
})
