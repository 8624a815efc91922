import type { PushPayload } from '#core/push/push-service.ts'
import { MessagingPushPayload } from '#data/models/in-app-messages.ts'

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** The messaging service's part of a push message. On Android it comes as text. One that can't be read counts as none. */
export function readPushPayload({ itbl }: PushPayload): MessagingPushPayload | undefined {
  try {
    return MessagingPushPayload.fromJson(typeof itbl === 'string' ? JSON.parse(itbl) : itbl)
  } catch {
    return undefined
  }
}

/** Where a push message leads. The messaging service's own link counts before all others, also when it is empty. */
export const linkOfPush = ({ uri, url }: PushPayload, message: MessagingPushPayload | undefined): string | undefined =>
  message?.defaultAction.get('type') === 'openUrl'
    ? textOf(message.defaultAction.get('data'))
    : (textOf(uri) ?? textOf(url))
