import { expect, test } from 'vitest'
import { FeedbackResponse } from './listing-reviews.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'a page of reviews': [
    FeedbackResponse,
    {
      listingFeedbacks: {
        feedbacks: [
          {
            topic: null,
            feedbackDate: '2026-11-02T18:04:00',
            ratedByUserName: 'Dana',
            rating: 5,
            comment: 'Kind and to the point.',
            type: 'TwoPartyCall',
            activityId: 81,
            consumerAccountStatus: 1,
          },
        ],
        totalCount: 812,
        pageIndex: 2,
        pageSize: 5,
        hasNextPage: true,
      },
    },
  ],
})

test('a listing without reviews has one empty page', () => {
  expect(FeedbackResponse.read({ listingFeedbacks: {} })?.toJson()).toEqual({
    feedbacks: null,
    totalCount: 0,
    pageIndex: 1,
    pageSize: 5,
    hasNextPage: false,
  })
  expect(FeedbackResponse.read({})).toBeNull()
})
