import { expect, test } from 'vitest'
import {
  InAppConsumeRequest,
  InAppMessagesResponse,
  MessagingApiResponse,
  MessagingPushPayload,
  RegisterDeviceRequest,
  UpdateUserRequest,
} from './in-app-messages.ts'
import { testRoundTrips } from './test-round-trip.ts'

const createdAt = Date.parse('2026-12-30T10:00:00Z')
const message = {
  messageId: 'm1',
  campaignId: 7,
  createdAt,
  expiresAt: createdAt + 1,
  content: { html: '<p>Hello</p>', inAppDisplaySettings: { top: { percentage: 0 }, bgColor: { alpha: 0.5 } } },
  payload: { level: 2 },
  trigger: { type: 'immediate' },
  saveToInbox: true,
  inboxMetadata: { title: 'Welcome', subtitle: null, icon: '/icon.png' },
  priorityLevel: 300.5,
  read: true,
}

testRoundTrips({
  'messages of the inbox': [InAppMessagesResponse, { inAppMessages: [message] }],
  'a refusal': [MessagingApiResponse, { msg: 'Invalid API key', code: 'BadApiKey' }],
  'a device without a customer': [RegisterDeviceRequest, { device: { platform: 'GCM', token: 'a1' } }],
  'a deleted message': [InAppConsumeRequest, { email: 'customer@example.com', messageId: 'm1', deleteAction: 'Swipe' }],
  'a push that opens a link': [
    MessagingPushPayload,
    {
      templateId: 3,
      messageId: 'm1',
      campaignId: 7,
      defaultAction: { type: 'openUrl', data: 'https://example.com/offers' },
      actionButtons: [],
      isGhostPush: false,
    },
  ],
})

test('a message as the app shows it', () => {
  const [shown] = InAppMessagesResponse.fromJson({ inAppMessages: [message] }).messages
  expect(shown).toMatchObject({
    messageId: 'm1',
    title: 'Welcome',
    icon: '/icon.png',
    html: '<p>Hello</p>',
    read: true,
  })
  expect(shown!.createdAt!.toDate().getTime()).toBe(createdAt)
})

test('one message that lacks something does not empty the inbox', () => {
  const { messages } = InAppMessagesResponse.fromJson({ inAppMessages: [{}, { messageId: 'm2' }, message] })
  expect(messages.map(({ messageId }) => messageId)).toEqual(['m2', 'm1'])
  expect(messages[0]).toMatchObject({ read: false, title: null, html: null, createdAt: null, expiresAt: null })
  expect(InAppMessagesResponse.fromJson({ code: 'BadApiKey' }).messages).toEqual([])
})

test('what is missing has its defaults', () => {
  expect(MessagingPushPayload.fromJson({ campaignId: 7 }).toJson()).toEqual({
    templateId: 0,
    messageId: '',
    campaignId: 7,
    defaultAction: {},
    actionButtons: [],
    isGhostPush: false,
  })
  expect(new UpdateUserRequest().toJson()).toEqual({ preferUserId: false, mergeNestedObjects: false })
})
