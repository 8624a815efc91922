import { DateTime, flag, int, json, list, map, optional, real, record, text, withDefault } from '#core/values/index.ts'

/** A message of the notification center, which may also pop up at home. */
export class InAppMessage extends record('InAppMessage', {
  messageId: text,
  title: optional(text),
  subtitle: optional(text),
  icon: optional(text),
  html: optional(text),
  read: withDefault(flag, false),
  createdAt: optional(DateTime),
  expiresAt: optional(DateTime),
}) {}

// What the messaging service says.

export class InAppMessageContent extends record('InAppMessageContent', {
  html: optional(text),
  inAppDisplaySettings: optional(json),
}) {}

export class InboxMetadata extends record('InboxMetadata', {
  title: optional(text),
  subtitle: optional(text),
  icon: optional(text),
}) {}

const localTime = (milliseconds: number | null) => (milliseconds === null ? null : DateTime.local(milliseconds))

/** Times are milliseconds since 1970. */
export class InAppMessageRecord extends record('InAppMessageRecord', {
  messageId: optional(text),
  campaignId: optional(int),
  createdAt: optional(int),
  expiresAt: optional(int),
  content: optional(InAppMessageContent),
  payload: optional(json),
  trigger: optional(json),
  saveToInbox: withDefault(flag, true),
  inboxMetadata: optional(InboxMetadata),
  priorityLevel: optional(real),
  read: optional(flag),
}) {}

export class InAppMessagesResponse extends record('InAppMessagesResponse', {
  inAppMessages: optional(list(InAppMessageRecord)),
}) {
  /** The messages as the app shows them. One without an id could be neither opened nor deleted, so it is left out. */
  get messages(): readonly InAppMessage[] {
    return (this.inAppMessages ?? []).flatMap(({ messageId, inboxMetadata, content, read, createdAt, expiresAt }) =>
      messageId === null
        ? []
        : new InAppMessage({
            ...inboxMetadata,
            messageId,
            html: content?.html,
            read,
            createdAt: localTime(createdAt),
            expiresAt: localTime(expiresAt),
          }),
    )
  }
}

/** The service's part of a push notification. `defaultAction` has a "type", such as "openUrl", and its "data". */
export class MessagingPushPayload extends record('MessagingPushPayload', {
  templateId: withDefault(int, 0),
  messageId: withDefault(text, ''),
  campaignId: withDefault(int, 0),
  defaultAction: withDefault(map(json), new Map()),
  actionButtons: withDefault(list(json), []),
  isGhostPush: withDefault(flag, false),
}) {}
