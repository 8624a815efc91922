import {
  asText,
  DateTime,
  enumeration,
  flag,
  int,
  key,
  list,
  optional,
  record,
  text,
  type ValueOf,
  withDefault,
} from '#core/values/index.ts'

const MailType = enumeration('MailType', {
  regular: { code: 11 },
  paymentRequest: { code: 13 },
  payToView: { code: 14 },
  appointment: { code: 16 },
  offer: { code: 19 },
})

/** The folders, by the names that they have in requests. */
export const MailboxType = enumeration('MailboxType', ['inbox', 'outbox'])
export type MailboxType = ValueOf<typeof MailboxType>

/** A mail between the customer and an advisor. `receivedDate` is a wall-clock time in California, `body` HTML. */
export class Mail extends record('Mail', {
  mailId: withDefault(int, 0),
  mailType: withDefault(MailType.by('code').orElse('regular'), 'regular'),
  receivedDate: optional(DateTime),
  isRead: withDefault(flag, false),
  isPaid: withDefault(flag, false),
  senderName: text,
  subject: text,
  boxType: text,
  body: optional(text),
  mailTypeDescription: optional(text),
  // The service spells these three so.
  formattedCost: key('formatedCost', optional(text)),
  recipientName: key('recepientName', optional(text)),
  recipientId: key('recepientId', withDefault(int, 0)),
  senderId: withDefault(int, 0),
  /** The listing that the mail is about. */
  serviceId: withDefault(int, 0),
}) {
  get mailbox(): MailboxType {
    return this.boxType.toLowerCase() === 'outbox' ? 'outbox' : 'inbox'
  }
}

/** Pages count from 0. `totalItems` is how many mails the folder has. */
class MailsPageState extends record('MailsPageState', { pageIndex: int, pageSize: int, totalItems: int }) {}

/** A page of a folder. */
export class MailsResponse extends record('MailsResponse', { state: MailsPageState, data: list(Mail) }) {}

export class MailReplyRequest extends record('MailReplyRequest', {
  body: text,
  inReferenceToMailId: asText(int),
  recipientList: text,
  subject: text,
  boxType: withDefault(MailboxType, 'outbox'),
  setDateFormatted: text,
}) {}

/** How many mails there are. */
export class Mailbox extends record('Mailbox', {
  totalMails: withDefault(int, 0),
  unreadMails: key('unreadEmails', withDefault(int, 0)),
}) {}
