import { enumeration, type JsonObject, optional, record, type ValueOf, withDefault } from '#core/values/index.ts'

/** An advisor as a whole. `text` is the word for it in reports, the codes are those of older services. */
export const AdvisorStatus = enumeration('AdvisorStatus', {
  available: { text: 'available', callCode: 1, chatCode: 2 },
  unavailable: { text: 'unavailable', callCode: 12, chatCode: 1 },
  away: { text: 'away', callCode: 3, chatCode: 3 },
  offline: { text: 'offline', callCode: 12, chatCode: 1 },
  arrange: { text: 'arrange', callCode: 10, chatCode: 4 },
  sendEmail: { text: 'send_mail', callCode: 12, chatCode: 1 },
  requestAppointment: { text: 'request_appointment', callCode: 12, chatCode: 1 },
  busy: { text: 'busy', callCode: 3, chatCode: 3 },
})
export type AdvisorStatus = ValueOf<typeof AdvisorStatus>

/** An advisor's chats, or calls, right now. */
export const StatusAvailability = enumeration('StatusAvailability', ['available', 'busy', 'offline'])
export type StatusAvailability = ValueOf<typeof StatusAvailability>

/** What customers can do meanwhile. */
const ActionAvailability = enumeration('ActionAvailability', ['arrange', 'mail', 'appointment'])

export class AvailabilityStatus extends record('AvailabilityStatus', {
  status: withDefault(StatusAvailability.orElse('offline'), 'offline'),
  action: optional(ActionAvailability.orElse(null)),
}) {}

const offline = new AvailabilityStatus()

export class ChatCallAvailability extends record('ChatCallAvailability', {
  chat: withDefault(AvailabilityStatus, offline),
  call: withDefault(AvailabilityStatus, offline),
}) {}

/** A `ChatCallAvailability`, or its JSON as services send it. */
interface BothParts {
  chat?: { status?: unknown } | null
  call?: { status?: unknown; action?: unknown } | null
}

/** The advisor as a whole: a call that can't even be arranged counts as busy. */
export function statusOf({ chat, call }: BothParts): AdvisorStatus {
  if (chat?.status === 'available' || call?.status === 'available') return 'available'
  return call?.action == null || chat?.status === 'busy' ? 'busy' : 'offline'
}

// Older services name an advisor's availability by a number for calls and another one for chats.

const CallStatus = enumeration('CallStatus', {
  availableAlert: { code: 0, status: 'available', action: 'mail' },
  available: { code: 1, status: 'available', action: null },
  busySendEmail: { code: 2, status: 'busy', action: 'mail' },
  busyAPPT: { code: 3, status: 'busy', action: 'appointment' },
  busyArrange: { code: 4, status: 'busy', action: 'arrange' },
  awayArrange: { code: 5, status: 'offline', action: 'arrange' },
  awaySendEmail: { code: 6, status: 'offline', action: 'mail' },
  awayAPPT: { code: 7, status: 'offline', action: 'appointment' },
  busyMailTakingCalls: { code: 8, status: 'busy', action: 'mail' },
  busyMail: { code: 9, status: 'busy', action: 'mail' },
  arrange: { code: 10, status: 'available', action: 'arrange' },
  appt: { code: 11, status: 'available', action: 'appointment' },
  away: { code: 12, status: 'offline', action: null },
})

const ChatStatus = enumeration('ChatStatus', {
  unknown: { code: 0, status: 'offline', action: null },
  unavailable: { code: 1, status: 'offline', action: null },
  available: { code: 2, status: 'available', action: null },
  busy: { code: 3, status: 'busy', action: 'arrange' },
  arrange: { code: 4, status: 'busy', action: 'arrange' },
})

const partsOfCodes = (chatCode: unknown, callCode: unknown): BothParts => ({
  chat: ChatStatus.of(ChatStatus.find('code', chatCode) ?? 'unknown'),
  call: CallStatus.of(CallStatus.find('code', callCode) ?? 'away'),
})

/** The numbers for a status text. A part of the word is enough: "mail" stands for `sendEmail`. */
function codesOfStatus(status: unknown) {
  const fits = (member: AdvisorStatus) => typeof status === 'string' && AdvisorStatus.of(member).text.includes(status)
  return AdvisorStatus.of(AdvisorStatus.members.find(fits) ?? 'offline')
}

/** Cards come with either form of availability. The app gets both, and what follows from them. */
export function adaptCard(card: JsonObject): JsonObject {
  const isCode = typeof card.availability === 'number'
  const availability = isCode ? partsOfCodes(card.chatAvailability ?? 0, card.availability) : card.availability
  if (typeof availability !== 'object' || availability === null) return card
  const { chat, call }: BothParts = availability
  return {
    ...card,
    callAvailability: isCode ? card.availability : codesOfStatus(call?.status).callCode,
    chatAvailability: isCode ? (card.chatAvailability ?? 0) : codesOfStatus(chat?.status).chatCode,
    advisor: card.advisor ?? { id: card.advisorId, name: card.name },
    status: statusOf(availability),
    availability,
  }
}
