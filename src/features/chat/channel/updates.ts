import type { RealTimeEvent, TimeToken } from '#core/realtime/index.ts'
import { DateTime } from '#core/values/index.ts'
import { MessageActionData, MessageUpdate, SystemUpdate, VixoEnvelopeContent } from '#data/models/realtime.ts'

/** A time token as the milliseconds that others reckon with. */
export const momentOf = (token: TimeToken) => Number(token / 10_000n)

/** What an event of the system channel means to a customer who waits or chats, if it is about this session. */
export function mapSystemUpdate({ kind, payload }: RealTimeEvent, session: number): SystemUpdate | null {
  if (kind !== 'message') return null
  const { data } = VixoEnvelopeContent.system.fromJson(payload)
  if (!data || (data.sessionId !== null && data.sessionId !== session)) return null
  if (data.status === 'accepted') return new SystemUpdate.advisorAccepted({ availableTime: data.availableTime })
  if (data.status === 'declined') return new SystemUpdate.advisorDeclined()
  return data.eventType === 'chatEndedEvent' ? new SystemUpdate.chatEnd() : null
}

/** What an event of the chat channel means to a running chat: a line, somebody who types, or a receipt. */
export function mapMessageUpdate({ kind, payload, token }: RealTimeEvent, isMe: boolean): MessageUpdate | null {
  if (kind === 'action') {
    const { data, event } = Object(payload) as { data?: unknown; event?: unknown }
    const receipt = MessageActionData.fromJson(data)
    return event === 'added' && receipt.type === 'receipt' ? new MessageUpdate.statusUpdate({ data: receipt }) : null
  }
  if (kind !== 'message') return null
  const { type, body, timestamp } = VixoEnvelopeContent.message.fromJson(payload)
  if (type === 'state') return new MessageUpdate.advisorComposing({ isComposing: body === 'composing' })
  if (type !== 'chat') return null
  return new MessageUpdate.newMessage({
    isMe,
    body: body ?? '',
    timestamp: DateTime.local(timestamp || momentOf(token)),
    publishedAt: token,
    state: 'send',
  })
}
