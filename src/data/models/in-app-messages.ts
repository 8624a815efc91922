import {
  DateTime,
  enumeration,
  flag,
  int,
  json,
  key,
  list,
  map,
  masked,
  optional,
  real,
  record,
  text,
  type ValueOf,
  withDefault,
} from '#core/values/index.ts'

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

// What the messaging service says and is told.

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

export const ResponseCode = enumeration('ResponseCode', [
  'Success',
  'BadApiKey',
  'BadAuthorizationHeader',
  'BadJsonBody',
  'BadParams',
  'BatchTooLarge',
  'DatabaseError',
  'EmailAlreadyExists',
  'ExternalKeyConflict',
  'Forbidden',
  'ForbiddenParamsError',
  'ForgottenUserError',
  'GenericError',
  'InvalidEmailAddressError',
  'InvalidJwtPayload',
  'InvalidUserIdError',
  'JwtUserIdentifiersMismatched',
  'NotFound',
  'QueueEmailError',
  'RateLimitExceeded',
  'RequestFieldsTypesMismatched',
  'Unauthorized',
  'UniqueFieldsLimitExceeded',
  'UnknownEmailError',
  'UnknownUserIdError',
  'UserIdAlreadyExists',
])
export type ResponseCode = ValueOf<typeof ResponseCode>

/** The answer to everything that the service is told. */
export class MessagingApiResponse extends record(
  'MessagingApiResponse',
  { message: key('msg', optional(text)), code: optional(ResponseCode), params: optional(json) },
  { omitNulls: true },
) {}

/** The service's part of a push notification. `defaultAction` has a "type", such as "openUrl", and its "data". */
export class MessagingPushPayload extends record('MessagingPushPayload', {
  templateId: withDefault(int, 0),
  messageId: withDefault(text, ''),
  campaignId: withDefault(int, 0),
  defaultAction: withDefault(map(json), new Map()),
  actionButtons: withDefault(list(json), []),
  isGhostPush: withDefault(flag, false),
}) {}

export const MobilePlatform = enumeration('MobilePlatform', ['iOS', 'Android'])
export type MobilePlatform = ValueOf<typeof MobilePlatform>

/** Who delivers pushes to a device. */
export const DevicePlatform = enumeration('DevicePlatform', ['APNS', 'APNS_SANDBOX', 'GCM'])
export type DevicePlatform = ValueOf<typeof DevicePlatform>

export class MessagingDevice extends record(
  'MessagingDevice',
  { platform: DevicePlatform, applicationName: optional(text), token: optional(masked(text)) },
  { omitNulls: true },
) {}

export class RegisterDeviceRequest extends record(
  'RegisterDeviceRequest',
  { email: optional(text), preferUserId: optional(flag), device: MessagingDevice },
  { omitNulls: true },
) {}

export class UpdateUserRequest extends record(
  'UpdateUserRequest',
  { email: optional(text), preferUserId: withDefault(flag, false), mergeNestedObjects: withDefault(flag, false) },
  { omitNulls: true },
) {}

// The times of these are seconds since 1970.

export class PushOpenRequest extends record(
  'PushOpenRequest',
  { email: optional(text), createdAt: int, messageId: optional(text), campaignId: int },
  { omitNulls: true },
) {}

export class InAppOpenRequest extends record(
  'InAppOpenRequest',
  { email: optional(text), createdAt: int, messageId: optional(text) },
  { omitNulls: true },
) {}

/** How the customer deleted a message. */
export const DeleteActionType = enumeration('DeleteActionType', {
  Swipe: { text: 'inbox-swipe' },
  Delete: { text: 'delete-action' },
})
export type DeleteActionType = ValueOf<typeof DeleteActionType>

export class InAppConsumeRequest extends record(
  'InAppConsumeRequest',
  { email: optional(text), messageId: optional(text), deleteAction: DeleteActionType },
  { omitNulls: true },
) {}
