import { expect, test } from 'vitest'
import { ChatListing, ChatTranscriptHistoryResponse } from './chat-history.ts'
import { testRoundTrips } from './test-round-trip.ts'

testRoundTrips({
  'chats of the past': [
    ChatListing,
    {
      chatSessionsHistory: {
        consumerId: 1042,
        advisorId: null,
        sessions: [
          {
            sessionId: 31,
            chatSessionId: 9001,
            advisorId: 70,
            advisorName: 'Mira Vale',
            consumerId: 1042,
            consumerName: 'Dana',
            imageURL: null,
            listingId: 7,
            listingName: 'Tarot',
            chatDate: '2026-03-05T14:07:00',
            chatDuration: 300,
            amount: 25,
            count: 0,
          },
        ],
      },
    },
  ],
  'the lines of one': [
    ChatTranscriptHistoryResponse,
    {
      chatTranscript: {
        id: 9001,
        messages: [
          { message: 'Hello', timestamp: '2026-03-05T14:07:00', from: 'Mira Vale', fromId: 70, to: 'Dana', toId: 1042 },
        ],
      },
    },
  ],
})

test('no chats and no lines are answers', () => {
  expect(ChatListing.read({}).sessions).toEqual([])
  expect(ChatTranscriptHistoryResponse.read({ chatTranscript: { id: 9001 } }).messages).toEqual([])
})
