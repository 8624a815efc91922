import { expect, test } from 'vitest'
import { kindOf, type Of } from '#core/values/index.ts'
import {
  MessageActionData,
  MessageStateAction,
  MessageUpdate,
  PresenceState,
  RealtimeEnvelope,
  VixoEnvelope,
  VixoEnvelopeContent,
} from './realtime.ts'
import { testRoundTrips } from './test-round-trip.ts'

const envelope = {
  publishedAt: '17986962923120001',
  shard: null,
  subscriptionPattern: null,
  channel: 'chat-9001',
  region: null,
  vixoMessageType: 'normal',
  flags: null,
  uuid: 'advisor-70',
}
const origin = { timetoken: '17986962923120001', originalRegion: null }
const message = {
  timeToken: null,
  Body: 'Hello Dana',
  Timestamp: 1798696292312,
  SentTimestamp: 0,
  From: 'Mira Vale',
  To: 'Dana',
  Type: 'chat',
  action: null,
  FromUserId: 70,
  MessageId: '0b6e9f3c-4c9e-4d8e-8a53-3f0f6a1c2b7d',
  runtimeType: 'message',
}

testRoundTrips({
  'a line of the chat': [VixoEnvelope, { ...envelope, ...origin, vixoEnvelopeContent: message }],
  'an event of another channel': [RealtimeEnvelope, { ...envelope, payload: { AdvisorId: 70 }, ...origin }],
  "the advisor's yes": [
    VixoEnvelopeContent,
    {
      timeToken: 0,
      Body: null,
      Data: { availableTime: 600, status: 'Accepted', eventType: 'ChatRequestRespondedEvent', sessionId: 9001 },
      Timestamp: 0,
      SentTimestamp: 0,
      From: null,
      To: null,
      Type: 'system',
      action: 'sentFailed',
      FromUserId: 0,
      MessageId: null,
      runtimeType: 'system',
    },
  ],
  'a line for the screen': [
    MessageUpdate,
    {
      isMe: false,
      body: 'Hello Dana',
      timestamp: '2026-12-31T05:04:52.312',
      publishedAt: '17986962923120001',
      state: 'send',
      runtimeType: 'newMessage',
    },
  ],
})

test('the channel tells what came, whether or not the sender says it too', () => {
  const { runtimeType, ...rest } = message
  expect(VixoEnvelopeContent.message.fromJson(rest).toJson()).toEqual(message)
  expect(VixoEnvelopeContent.system.fromJson(message)).toMatchObject({ variant: 'system', timeToken: 0, data: null })
})

const refusals: [content: Of<unknown>, json: unknown, message: string][] = [
  [VixoEnvelopeContent.message, { Type: 'poem' }, '.Type: `poem` is not one of the supported values: chat, state'],
  [VixoEnvelopeContent.messageActions, {}, '.data: expected MessageActionData, found nothing'],
  [VixoEnvelopeContent.system, { Data: { status: 'Ended' } }, '.Data.eventType: A value must be provided'],
]
test.each(refusals)('refusal %$', (content, json, message) => {
  expect(() => kindOf(content).read(json)).toThrow(message)
})

test('words that the app has no use for do no harm', () => {
  expect(MessageActionData.fromJson({ value: 'send-failed' }).value).toBe('send')
  expect(PresenceState.fromJson({ clientType: 'robot' }).clientType).toBeNull()
  const actionOf = (action: string) =>
    VixoEnvelopeContent.presence.fromJson({ action, timestamp: 1, occupancy: 2 }).action
  expect(['state-change', 'stateChange', 'leave', 'wave'].map(actionOf)).toEqual([
    'stateChange',
    'stateChange',
    'leave',
    'unknown',
  ])
  expect(MessageStateAction.write('inactive')).toBe('')
})
