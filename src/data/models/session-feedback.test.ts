import { expect, test } from 'vitest'
import { CustomerFeedback, FeedbackStatus, ListingSessionsPage, TechnicalFeedbackRequest } from './session-feedback.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'the state of a rated session': [
    FeedbackStatus,
    {
      id: 5,
      date: '2026-03-05T14:07:00Z',
      targetType: 'chat',
      targetId: '9001',
      rating: 5,
      rating_technicalquality: { stars: 4 },
      user: { id: 1042, userName: 'Dana' },
      status: ['RATED'],
    },
  ],
  'a technical problem': [
    TechnicalFeedbackRequest,
    {
      technicalFeedback: {
        rating: 1,
        sessionId: 9001,
        sessionType: 4,
        fromAdvisor: false,
        reasonIds: [],
        comment: 'Lines came late',
      },
    },
  ],
  'sessions that wait for a rating': [
    ListingSessionsPage,
    {
      data: [
        {
          id: '9001',
          customer: { id: '1042', username: 'Dana' },
          listing: { id: '7', advisor: { id: '70', username: null } },
          date: '2026-03-05T14:07:00Z',
          type: 'CHAT',
        },
      ],
    },
  ],
})

test('a session that nobody has rated can be rated', () => {
  expect(FeedbackStatus.fromJson({ status: ['ELIGIBLE'] })).toMatchObject({ rating: null, status: ['ELIGIBLE'] })
  expect(CustomerFeedback.fromJson({ rating: null }).rating).toBe(0)
})
