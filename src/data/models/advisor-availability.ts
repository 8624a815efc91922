import { flag, int, key, list, masked, optional, record, text, wrapped } from '#core/values/index.ts'
import { ChatCallAvailability } from './advisor-status.ts'

/** Whether this customer can start a conversation with an advisor now. */
export class AdvisorBusyStatus extends record('AdvisorBusyStatus', {
  isBusy: key('IsBusy', flag),
  isAvailableForUser: key('IsAvailableForUser', flag),
  isLockedByUser: key('IsLockedByUser', flag),
  hasInitiatedArrangedChatWithUser: key('HasInitiatedArrangedChatWithUser', flag),
}) {}

/** In words, "Available" when the advisor takes chats. */
class AdvisorChatAvailability extends record('AdvisorChatAvailability', { availability: text }) {}

/** A choice that an advisor has for calls. The one named "Taking Calls" means that they take them now. */
class CallAvailability extends record('CallAvailability', {
  availabilityId: int,
  name: text,
  canReceiveCallNotification: flag,
}) {}

class AdvisorCallAvailability extends record('AdvisorCallAvailability', {
  id: int,
  currentCallAvailabilityId: int,
  callAvailabilities: optional(list(CallAvailability)),
}) {}

export class AdvisorAvailabilities extends record('AdvisorAvailabilities', {
  id: int,
  advisorChatAvailability: AdvisorChatAvailability,
  advisorCallAvailability: AdvisorCallAvailability,
}) {}

export const AdvisorAvailabilitiesResponse = wrapped('advisorAvailability', AdvisorAvailabilities)

/** Where the real-time service tells how advisors come and go, and the keys to listen there. */
export class AvailabilityChannels extends record('AvailabilityChannels', {
  publishKey: optional(masked(text)),
  subscribeKey: optional(masked(text)),
  authKey: optional(masked(text)),
  channelNames: optional(list(text)),
}) {}

/** The reply to a registration of advisors. */
export const AvailabilityModel = wrapped('availabilityChannels', AvailabilityChannels)

/** What such a channel brings when an advisor comes or goes. */
export class RealtimeAvailabilityPayload extends record('RealtimeAvailabilityPayload', {
  advisorId: key('AdvisorId', optional(int)),
  eventTime: key('EventTime', optional(text)),
  availability: key('Availability', optional(ChatCallAvailability)),
  callMajorRank: key('CallMajorRank', optional(int)),
  chatUserStatus: key('ChatUserStatus', optional(int)),
}) {}

export class RTAdvisorAvailability extends record('RTAdvisorAvailability', {
  advisorId: int,
  availability: ChatCallAvailability,
}) {}
