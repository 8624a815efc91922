import { expect, test } from 'vitest'
import { ChannelMessage, MessageActionData, PresenceState, SystemMessage } from './realtime.ts'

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

test('a line says what it is, whether or not its sender does', () => {
  const { runtimeType, ...rest } = message
  expect(JSON.stringify(ChannelMessage.fromJson(rest).toJson())).toBe(JSON.stringify(message))
})

test('what can’t be understood is refused', () => {
  expect(() => ChannelMessage.fromJson({ Type: 'poem' })).toThrow('.Type: `poem` is not one of the supported values')
  expect(() => SystemMessage.fromJson({ Data: { status: 'Ended' } })).toThrow(
    '.Data.eventType: A value must be provided',
  )
})

test('words that the app has no use for do no harm', () => {
  expect(MessageActionData.fromJson({ value: 'send-failed' }).value).toBe('send')
  expect(PresenceState.fromJson({ clientType: 'robot' }).clientType).toBeNull()
})
