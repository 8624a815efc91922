import {
  enumeration,
  flag,
  int,
  key,
  masked,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'
import { union } from '#core/values/union.ts'
import { RechargeMethod } from './top-ups.ts'

export const ChatSessionStatus = enumeration('ChatSessionStatus', {
  created: 'Created',
  requested: 'Requested',
  consumerJoined: 'ConsumerJoined',
  accepted: 'Accepted',
  paused: 'Paused',
  unPaused: 'Unpaused',
  requestTimedOut: 'RequestTimedOut',
  ended: 'Ended',
  declined: 'Declined',
  invalid: 'Invalid',
})
export type ChatSessionStatus = ValueOf<typeof ChatSessionStatus>

/** A status as the log of sessions has always spelled it. */
export const statusInLog = (status: ChatSessionStatus) =>
  status === 'declined' ? 'Delined' : ChatSessionStatus.of(status)

/** Why a session ended. */
export const SessionReason = enumeration('SessionReason', {
  unknown: 0,
  consumerEnded: 1,
  advisorEnded: 2,
  consumerEndedDuringRecharge: 3,
  advisorEndedDuringRecharge: 4,
  consumerEndedRechargeTimeout: 5,
  advisorEndedRechargeTimeout: 6,
  consumerDisconnect: 7,
  advisorDisconnect: 8,
  consumerRechargeError: 9,
  consumerIdleTimeout: 10,
  consumerPubnubError: 11,
  consumerBackButtonClicked: 12,
  advisorRechargeError: 13,
  advisorIdleTimeout: 14,
  advisorPubnubError: 15,
  advisorBackButtonClicked: 16,
  advisorStateChangeTimeOut: 17,
  pubnubTimeOutCallback: 18,
  consumerUnloadDuringInitiate: 19,
  addPostPayFundsFailed: 20,
  consumerErrorDuringRequest: 21,
  clearedStuckSession: 22,
})
export type SessionReason = ValueOf<typeof SessionReason>

class ChatSessionAdvisor extends record('ChatSessionAdvisor', {
  userId: withDefault(int, 0),
  advisorName: text,
  profilePictureUrl: optional(text),
  averageRating: withDefault(real, 0),
  ratingsCount: withDefault(int, 0),
}) {}

/** The customer as the advisor sees them. */
class ChatConsumerConsumer extends record('ChatConsumerConsumer', {
  userId: withDefault(int, 0),
  consumerName: key('name', optional(text)),
  consumerSince: optional(text),
  averageFeedbackToAdvisor: key('avgFeedbackToAdvisor', withDefault(real, 0)),
  totalEarningsForAdvisor: optional(text),
}) {}

export class ChatSessionChannelNames extends record('ChatSessionChannelNames', {
  systemChannel: text,
  chatChannel: text,
}) {}

/** Where the real-time service carries a session, and the keys to take part. */
class ChatSessionChannels extends record('ChatSessionChannels', {
  publishKey: masked(text),
  subscribeKey: masked(text),
  authKey: masked(text),
  channelNames: ChatSessionChannelNames,
  expiration: optional(int),
}) {}

/** A chat that the customer pays for. Its durations are seconds. */
export class ChatSession extends record('ChatSession', {
  advisorId: int,
  consumerId: withDefault(int, 0),
  listingId: withDefault(int, 0),
  id: withDefault(int, 0),
  status: withDefault(ChatSessionStatus, 'created'),
  availableTimeSeconds: withDefault(int, 0),
  webTrack: key('webtrack', withDefault(int, 0)),
  channels: optional(ChatSessionChannels),
  chatAdvisor: ChatSessionAdvisor,
  chatConsumer: ChatConsumerConsumer,
  isPostPay: withDefault(flag, false),
  // A reason that is new to the app must not cost the customer the session.
  endReason: optional(SessionReason.orElse('unknown')),
  countdownAnimationDuration: withDefault(int, 60),
  consumerWaitDuration: withDefault(int, 90),
}) {}

export class ChatSessionRequest extends record('ChatSessionRequest', {
  consumerId: int,
  advisorId: int,
  listingId: int,
  isPostPay: flag,
  webtrack: text,
}) {}

export const CreateChatSessionRequest = wrapped('chatSession', ChatSessionRequest)
export const ChatSessionResponse = wrapped('chatSession', ChatSession)
export const CreateChatSessionResponse = ChatSessionResponse
export const UpdateChatSessionEnvelope = ChatSessionResponse

/** How the customer pays for more time. The method travels by name here. */
export class PostPayAdditionalFundsInfo extends record('PostPayAdditionalFundsInfo', {
  priceBucketMinutes: optional(text),
  source: text,
  rechargeMethod: RechargeMethod,
}) {}

/**
 * Asks for more time in a session that is paid later, and brings it: `availableTimeSeconds` is the time that has run out,
 * then the time that was granted.
 */
export class PostPayExtension extends record('PostPayExtension', {
  sessionId: int,
  amount: real,
  availableTimeSeconds: int,
  eventSource: text,
  postPayAdditionalFundsInfo: optional(PostPayAdditionalFundsInfo),
}) {}

export const PostPayExtensionEnvelope = wrapped('chatPostPaySessionExtension', PostPayExtension)

/** Why a chat doesn't start, or can't go on. */
export const ChatError = union('ChatError', {
  advisorUnavailable: {},
  invalidState: { message: text },
  noConnectivity: {},
  sessionNotInitialized: {},
  sessionAlreadyEnded: {},
  addPostPayFundsFailed: {},
  postPayExtensionFailed: {},
  blockedRequest: {},
  unknownError: {},
})
export type ChatError = ValueOf<typeof ChatError>
