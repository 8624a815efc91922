import { expect, test } from 'vitest'
import {
  ChatSession,
  ChatSessionResponse,
  ChatSessionStatus,
  CreateChatSessionRequest,
  PostPayExtensionEnvelope,
  statusInLog,
} from './chat-session.ts'
import { ChatSource, webTrackOf } from './chat-source.ts'
import { testRoundTrips } from './test-round-trip.ts'

const session = {
  advisorId: 70,
  consumerId: 1042,
  listingId: 7,
  id: 9001,
  status: 'Unpaused',
  availableTimeSeconds: 600,
  webtrack: 225,
  channels: {
    publishKey: 'pub-1',
    subscribeKey: 'sub-1',
    authKey: 'auth-1',
    channelNames: { systemChannel: 'system-9001', chatChannel: 'chat-9001' },
    expiration: null,
  },
  chatAdvisor: { userId: 70, advisorName: 'Mira Vale', profilePictureUrl: null, averageRating: 4, ratingsCount: 812 },
  chatConsumer: {
    userId: 1042,
    name: 'Dana',
    consumerSince: '2024',
    avgFeedbackToAdvisor: 5,
    totalEarningsForAdvisor: null,
  },
  isPostPay: false,
  endReason: 22,
  countdownAnimationDuration: 30,
  consumerWaitDuration: 45,
}

testRoundTrips({
  'a session': [ChatSessionResponse, { chatSession: session }],
  'a new session': [
    CreateChatSessionRequest,
    { chatSession: { consumerId: 1042, advisorId: 70, listingId: 7, isPostPay: false, webtrack: '225' } },
  ],
  'more time': [
    PostPayExtensionEnvelope,
    {
      chatPostPaySessionExtension: {
        sessionId: 9001,
        amount: 24.95,
        availableTimeSeconds: 300,
        eventSource: 'IosApp',
        postPayAdditionalFundsInfo: { priceBucketMinutes: null, source: 'IosApp', rechargeMethod: 'postPay' },
      },
    },
  ],
})

test('a session needs little more than its two sides', () => {
  const { advisorId, chatAdvisor, chatConsumer } = session
  const json = { advisorId, chatAdvisor, chatConsumer }
  expect(ChatSession.fromJson(json)).toMatchObject({
    status: 'created',
    channels: null,
    endReason: null,
    countdownAnimationDuration: 60,
    consumerWaitDuration: 90,
  })
  expect(ChatSession.fromJson({ ...json, endReason: 23 }).endReason).toBe('unknown')
  expect(() => ChatSession.fromJson({ ...json, chatAdvisor: undefined })).toThrow('ChatSession.chatAdvisor: expected')
  expect(() => ChatSession.fromJson({ ...json, status: 'Delined' })).toThrow('ChatSession.status: `Delined` is not')
})

test('the keys of a session stay out of the logs', () => {
  expect(String(ChatSession.fromJson(session))).not.toMatch(/pub-1|sub-1|auth-1/)
})

test('words and numbers for others', () => {
  expect(ChatSessionStatus.members.map(statusInLog)).toContain('Delined')
  expect(webTrackOf(ChatSource.of('mail'), 'android')).toBe('245')
  expect(webTrackOf(ChatSource.of('mail'), 'unknown')).toBe('244')
})
