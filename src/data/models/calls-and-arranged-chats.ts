import {
  asText,
  enumeration,
  int,
  optional,
  record,
  text,
  type ValueOf,
  withDefault,
  wrapped,
} from '#core/values/index.ts'
import { union } from '#core/values/union.ts'

/** How a customer and an advisor talk. */
export const ConversationType = enumeration('ConversationType', { call: { label: 'Call' }, chat: { label: 'Chat' } })
export type ConversationType = ValueOf<typeof ConversationType>

/** Where a call was started from, as `ChatSource` is for chats: for `webTrackOf`. */
export const CallSource = enumeration('CallSource', { other: { android: '166', others: '165' } })
export type CallSource = ValueOf<typeof CallSource>

/** Asks for a call-back. `serviceId` is the listing, `phoneNumber` begins with the country code. */
export class CallInitiationRequest extends record('CallInitiationRequest', {
  serviceId: int,
  phoneNumberType: withDefault(text, 'mobile'),
  phoneNumber: text,
  phoneCountryCode: text,
  webTrackId: int,
}) {}

export class CallResponse extends record('CallResponse', { callId: int, message: text }) {}

/** Why there is no call-back. */
export const CallError = union('CallError', {
  advisorUnavailable: {},
  noConnectivity: { message: optional(text) },
  unknownError: { message: optional(text) },
})
export type CallError = ValueOf<typeof CallError>

/** Keeps an advisor free for the customer. The service takes the advisor's id for `listingId`, and "chat" for calls too. */
export class AdvisorLockRequest extends record('AdvisorLockRequest', {
  consumerId: asText(int),
  listingId: asText(int),
  conversationType: withDefault(text, 'chat'),
}) {}

export class AdvisorLock extends record('AdvisorLock', {
  id: int,
  consumerId: int,
  listingId: int,
  conversationType: text,
  result: text,
}) {}

const ArrangedChatStatus = enumeration('ArrangedChatStatus', {
  inProgress: 'InProgress',
  inactive: 'Inactive',
  pending: 'Pending',
  customerNotified: 'CustomerNotified',
})

/** A chat for when a busy advisor is free again. `chatId` is the session that it turned into. */
export class ArrangedChat extends record('ArrangedChat', {
  id: withDefault(int, 0),
  consumerId: withDefault(int, 0),
  advisorId: withDefault(int, 0),
  listingId: withDefault(int, 0),
  status: optional(ArrangedChatStatus.orElse(null)),
  chatId: withDefault(int, 0),
}) {}

export const ArrangedChatResponse = wrapped('arrangedChat', optional(ArrangedChat))
