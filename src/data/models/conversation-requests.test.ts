import { expect, test } from 'vitest'
import {
  ArrangeConversationsGraphQlResponse,
  MakeAdvisorConversationRequest,
  Node,
  WaitlistQueryResponse,
} from './conversation-requests.ts'
import { testRoundTrips } from './test-round-trip.ts'

const availability = {
  __typename: 'AdvisorAvailability',
  callAvailability: [
    {
      __typename: 'CallAvailability',
      type: 'Offline',
      acceptingAppointments: false,
      selectedAsOf: null,
      isSelected: true,
    },
  ],
  chatAvailability: 'Unavailable',
}
const request = {
  id: '55',
  requestedFor: { __typename: 'Advisor', id: '70', userName: null, availability },
  onListing: {
    __typename: 'Listing',
    id: '7',
    title: null,
    picture: { default: { uri: '/sandbox/pictures/7.svg' } },
    numberOfRatings: 812,
    averageRating: 4.6,
    advisor: { id: '70', userName: 'Mira Vale' },
    category: { name: 'Tarot Readers' },
    pricePerMinute: { amount: 4.99 },
  },
  estimatedWaitTime: 'PT12M',
  expiresAt: '2026-12-31T23:00:00Z',
  status: 'WAITING',
  queuePosition: 2,
  forConversationType: 'CALL',
}

testRoundTrips({
  'a request': [MakeAdvisorConversationRequest, { listingId: '7', forConversationType: 'CHAT' }],
  "the customer's requests": [
    ArrangeConversationsGraphQlResponse,
    {
      currentUser: {
        __typename: 'User',
        profile: null,
        advisorConversationRequests: { __typename: 'AdvisorConversationRequestConnection', edges: [{ node: request }] },
      },
    },
  ],
  "an advisor's line": [
    WaitlistQueryResponse,
    {
      __typename: 'Query',
      listing: {
        __typename: 'Listing',
        advisor: {
          __typename: 'Advisor',
          id: '70',
          userName: 'Mira Vale',
          availability,
          conversateWaitList: { __typename: 'WaitList', awaiting: 3, estimatedWaitTime: 'PT12M' },
        },
      },
      currentUser: {
        __typename: 'User',
        profile: {
          __typename: 'Profile',
          notifications: { __typename: 'Notifications', viaSms: { __typename: 'ViaSms', enabled: true } },
        },
        advisorConversationRequests: null,
      },
    },
  ],
})

test('a way to talk that is new to the app loses nobody their list', () => {
  expect(Node.fromJson({ id: '55', forConversationType: 'VIDEO' }).forConversationType).toBe('unknown')
  expect(Node.fromJson({}).forConversationType).toBeNull()
})
