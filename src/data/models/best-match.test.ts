import { BestMatchResultResponse } from './best-match.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'the latest answers': [
    BestMatchResultResponse,
    {
      id: 3,
      setId: 1,
      uid: '1042',
      token: 'f0a1',
      createdDate: '2026-11-02T18:04:00',
      data: [{ id: 9, questionId: 1, optionId: 7, value: null, position: 0, label: 'topics', answer: 'Love' }],
    },
  ],
})
