import {
  big,
  DateTime,
  enumeration,
  flag,
  int,
  json,
  type Kind,
  key,
  optional,
  record,
  text,
  type ValueOf,
  withDefault,
} from '#core/values/index.ts'
import { union } from '#core/values/union.ts'
import { ChatSessionStatus } from './chat-session.ts'

/** How something came over a channel. */
export const VixoMessageType = enumeration('VixoMessageType', ['signal', 'objects', 'messageAction', 'file', 'normal'])
export type VixoMessageType = ValueOf<typeof VixoMessageType>

/** What a message is about: a line of the chat, somebody who types, or the session. */
export const MessageKind = enumeration('MessageKind', ['chat', 'state', 'system'])
export type MessageKind = ValueOf<typeof MessageKind>

/** The body of a message about typing. */
export const MessageStateAction = enumeration('MessageStateAction', {
  active: 'active',
  composing: 'composing',
  paused: 'paused',
  inactive: '',
})
export type MessageStateAction = ValueOf<typeof MessageStateAction>

/** How far a line of the chat has come. */
export const MessageState = enumeration('MessageState', {
  irrelevant: { label: '' },
  fail: { label: 'Fail' },
  send: { label: 'Send' },
  publish: { label: 'Publish' },
  received: { label: 'Received' },
  read: { label: 'Read' },
})
export type MessageState = ValueOf<typeof MessageState>

/** What happened to a message. Receipts, which both sides add to messages, say it by `receipt`. */
export const VixoMessageAction = enumeration('VixoMessageAction', {
  sent: { receipt: 'sent' },
  sentFailed: { receipt: 'send-failed' },
  read: { receipt: 'read' },
  received: { receipt: 'received' },
})
export type VixoMessageAction = ValueOf<typeof VixoMessageAction>

/** How somebody's presence on a channel changed. `word` is the service's own one. */
export const VixoPresenceAction = enumeration('VixoPresenceAction', {
  join: { word: 'join' },
  leave: { word: 'leave' },
  timeout: { word: 'timeout' },
  stateChange: { word: 'state-change' },
  interval: { word: 'interval' },
  unknown: { word: 'unknown' },
})
export type VixoPresenceAction = ValueOf<typeof VixoPresenceAction>

const presenceAction: Kind<VixoPresenceAction> = {
  ...VixoPresenceAction,
  read: (json) => VixoPresenceAction.find('word', json) ?? VixoPresenceAction.orElse('unknown').read(json),
}

export const SystemEventType = enumeration('SystemEventType', {
  chatRequestRespondedEvent: 'ChatRequestRespondedEvent',
  chatEndedEvent: 'ChatEndedEvent',
})
export type SystemEventType = ValueOf<typeof SystemEventType>

/** As what somebody is on a channel: a customer who chats or still waits, or the advisor. */
export const ClientType = enumeration('ClientType', ['consumerSession', 'consumerRequest', 'advisorSession'])
export type ClientType = ValueOf<typeof ClientType>

export class PresenceState extends record('PresenceState', {
  clientType: optional(ClientType.orElse(null)),
  username: optional(text),
}) {}

/** A receipt. Only "received" and "read" tell how far the message has come. */
export class MessageActionData extends record('MessageActionData', {
  messageTimetoken: optional(text),
  type: optional(text),
  value: withDefault(MessageState.orElse('send'), 'send'),
  actionTimetoken: optional(text),
}) {}

/** What happened to a session. `availableTime` is how many seconds the customer can pay for. */
export class VixoEnvelopeContentSystemData extends record('VixoEnvelopeContentSystemData', {
  availableTime: withDefault(int, 0),
  status: optional(ChatSessionStatus),
  eventType: SystemEventType,
  sessionId: optional(int),
}) {}

const body = { body: key('Body', optional(text)) }
const letterhead = {
  /** In milliseconds. */
  timestamp: key('Timestamp', withDefault(int, 0)),
  sentTimestamp: key('SentTimestamp', withDefault(int, 0)),
  from: key('From', optional(text)),
  to: key('To', optional(text)),
  type: key('Type', optional(MessageKind)),
  action: optional(VixoMessageAction),
  fromUserId: key('FromUserId', withDefault(int, 0)),
  messageId: key('MessageId', optional(text)),
}
const receipt = { source: optional(text), version: optional(text), data: MessageActionData, event: optional(text) }

/**
 * What came over a channel of a session. The channel and the `VixoMessageType` tell which variant it is, and the variant's
 * own reader takes it: `VixoEnvelopeContent.system.fromJson(message)`. Senders may leave out "runtimeType".
 */
export const VixoEnvelopeContent = union('VixoEnvelopeContent', {
  presence: {
    action: optional(presenceAction),
    subscriptionPattern: optional(text),
    timestamp: int,
    occupancy: int,
    data: optional(PresenceState),
  },
  message: { timeToken: optional(int), ...body, ...letterhead },
  messageActions: { timeToken: withDefault(int, 0), ...receipt },
  system: {
    timeToken: withDefault(int, 0),
    ...body,
    data: key('Data', optional(VixoEnvelopeContentSystemData)),
    ...letterhead,
  },
})
export type VixoEnvelopeContent = ValueOf<typeof VixoEnvelopeContent>

/** `publishedAt` is the service's time token, in units of 100 ns. What may be missing depends on the service's client. */
const delivery = {
  publishedAt: big,
  shard: optional(text),
  subscriptionPattern: optional(text),
  channel: text,
  region: optional(int),
  vixoMessageType: VixoMessageType,
  flags: optional(int),
  /** Who published it. */
  uuid: optional(text),
}
const origin = { timeToken: key('timetoken', big), originalRegion: optional(int) }

/** Something that came over a channel of a chat session. */
export class VixoEnvelope extends record('VixoEnvelope', {
  ...delivery,
  ...origin,
  vixoEnvelopeContent: VixoEnvelopeContent,
}) {}

/** Something that came over any other channel. */
export class RealtimeEnvelope extends record('RealtimeEnvelope', { ...delivery, payload: json, ...origin }) {}

export class VixoPresenceEvent extends record('VixoPresenceEvent', {
  vixoPresenceAction: presenceAction,
  uuid: optional(text),
  vixoEnvelope: VixoEnvelope,
}) {}

export class VixoPublishResult extends record('VixoPublishResult', {
  isError: flag,
  description: text,
  timetoken: big,
}) {}

/** What an envelope of the system channel means to a customer who waits or chats. */
export const SystemUpdate = union('SystemUpdate', {
  advisorAccepted: { availableTime: int },
  advisorDeclined: {},
  requestTimeOut: {},
  chatEnd: {},
  unknown: {},
})
export type SystemUpdate = ValueOf<typeof SystemUpdate>

/** What an envelope of the chat channel means to a running chat. */
export const MessageUpdate = union('MessageUpdate', {
  newMessage: { isMe: flag, body: text, timestamp: DateTime, publishedAt: big, state: MessageState },
  advisorComposing: { isComposing: flag },
  statusUpdate: { timeToken: withDefault(int, 0), ...receipt },
  unknown: {},
})
export type MessageUpdate = ValueOf<typeof MessageUpdate>
