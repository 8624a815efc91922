import type { RealTimeEvent, TimeToken } from '#core/realtime/index.ts'
import { ChannelMessage, MessageActionData, SystemMessage } from '#data/models/realtime.ts'

/** What the system channel means to a customer who waits or chats. */
export type SystemUpdate =
  | { readonly variant: 'advisorAccepted'; readonly availableTime: number }
  | { readonly variant: 'advisorDeclined' | 'chatEnd' }

/** What the chat channel means to a running chat: a line, somebody who types, or a receipt. */
export type MessageUpdate =
  | { readonly variant: 'newMessage'; readonly body: string; readonly writtenAt: number; readonly timeToken: TimeToken }
  | { readonly variant: 'advisorComposing'; readonly isComposing: boolean }
  | { readonly variant: 'statusUpdate'; readonly receipt: MessageActionData }

/** A time token as the milliseconds that others reckon with. */
export const momentOf = (token: TimeToken) => Number(token / 10_000n)

/** Nothing where an event isn't about this session. */
export function mapSystemUpdate({ kind, payload }: RealTimeEvent, session: number): SystemUpdate | null {
  if (kind !== 'message') return null
  const { data } = SystemMessage.fromJson(payload)
  if (!data || (data.sessionId !== null && data.sessionId !== session)) return null
  if (data.status === 'accepted') return { variant: 'advisorAccepted', availableTime: data.availableTime }
  if (data.status === 'declined') return { variant: 'advisorDeclined' }
  return data.eventType === 'chatEndedEvent' ? { variant: 'chatEnd' } : null
}

export function mapMessageUpdate({ kind, payload, token }: RealTimeEvent): MessageUpdate | null {
  if (kind === 'action') {
    const { data, event } = Object(payload) as { data?: unknown; event?: unknown }
    const receipt = MessageActionData.fromJson(data)
    return event === 'added' && receipt.type === 'receipt' ? { variant: 'statusUpdate', receipt } : null
  }
  if (kind !== 'message') return null
  const { type, body, timestamp } = ChannelMessage.fromJson(payload)
  if (type === 'state') return { variant: 'advisorComposing', isComposing: body === 'composing' }
  if (type !== 'chat') return null
  return { variant: 'newMessage', body: body ?? '', writtenAt: timestamp || momentOf(token), timeToken: token }
}
