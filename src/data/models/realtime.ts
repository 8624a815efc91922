import { enumeration, int, key, optional, record, text, type ValueOf, withDefault } from '#core/values/index.ts'
import { ChatSessionStatus } from './chat-session.ts'

/** What a message is about: a line of the chat, somebody who types, or the session. */
const MessageKind = enumeration('MessageKind', ['chat', 'state', 'system'])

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

const SystemEventType = enumeration('SystemEventType', {
  chatRequestRespondedEvent: 'ChatRequestRespondedEvent',
  chatEndedEvent: 'ChatEndedEvent',
})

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

/** What came over the chat channel, or goes there: a line, or that somebody types. */
export class ChannelMessage extends record('ChannelMessage', {
  timeToken: optional(int),
  body: key('Body', optional(text)),
  /** In milliseconds. */
  timestamp: key('Timestamp', withDefault(int, 0)),
  sentTimestamp: key('SentTimestamp', withDefault(int, 0)),
  from: key('From', optional(text)),
  to: key('To', optional(text)),
  type: key('Type', optional(MessageKind)),
  action: optional(VixoMessageAction),
  fromUserId: key('FromUserId', withDefault(int, 0)),
  messageId: key('MessageId', optional(text)),
  runtimeType: withDefault(text, 'message'),
}) {}

/** What happened to a session. `availableTime` is how many seconds the customer can pay for. */
class SystemEvent extends record('SystemEvent', {
  availableTime: withDefault(int, 0),
  status: optional(ChatSessionStatus),
  eventType: SystemEventType,
  sessionId: optional(int),
}) {}

/** What came over the system channel. */
export class SystemMessage extends record('SystemMessage', {
  ...ChannelMessage.fields,
  data: key('Data', optional(SystemEvent)),
}) {}
