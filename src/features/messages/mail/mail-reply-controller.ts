import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, type Emit, OneShot, ScreenController, systemClock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isRefusal, reportFault } from '#core/network/index.ts'
import { DateTime } from '#core/values/date-time.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { flag, record, text } from '#core/values/index.ts'
import type { Draft } from '#data/customer/draft.ts'
import { type Mail, MailReplyRequest } from '#data/models/mail.ts'
import type { MailRepository } from './mail-repository.ts'
import type { MailboxController } from './mailbox-controller.ts'
import { replyBody } from './reply-body.ts'

export class ReplyDraft extends record('ReplyDraft', {
  subject: text,
  message: text,
  /** The customer has sent it. Whether it has arrived isn't known yet. */
  isSent: flag,
}) {}

type MailReplyEvent =
  | { type: 'opened' }
  | { type: 'replyChanged'; changes: { subject: string } | { message: string } }
  | { type: 'sendReply' }
  /** The customer doesn't want to answer any more. */
  | { type: 'cancelReply' }

interface MailReplyState {
  /** What stands in the fields, also from an earlier visit; null until the device has told it. */
  readonly reply: ReplyDraft | null
  readonly isSendingMail: boolean
  /** The reply as its own page shows it. */
  readonly mailSent: OneShot<Mail> | null
}

interface Services {
  readonly mails: MailRepository
  readonly mailbox: MailboxController
  readonly draft: Draft<ReplyDraft>
  /** The customer may have left the page by then. */
  readonly showFailure: (error: unknown) => void
  readonly analytics: Analytics
  readonly clock?: Clock
}

export const answerTo = ({ subject }: Mail) => (subject.startsWith('Re:') ? subject : `Re: ${subject}`)

/** The customer's answer to a mail. It is sent even if its page is left meanwhile. */
export class MailReplyController extends ScreenController<MailReplyEvent, MailReplyState> {
  constructor(services: Services, mail: Mail) {
    super({ reply: null, isSendingMail: false, mailSent: null })
    const { mails, mailbox, draft, showFailure, analytics, clock = systemClock } = services
    this.lifetime.own(draft)

    const requestOf = ({ subject, message }: ReplyDraft) =>
      new MailReplyRequest({
        body: replyBody(message, mail),
        inReferenceToMailId: mail.mailId,
        recipientList: mail.senderName,
        subject,
        setDateFormatted: formatDateTime(DateTime.local(clock.now()), 'MMM d, yyyy HH:mm a'),
      })
    const finish = (reply: ReplyDraft, sent: Mail, emit: Emit<MailReplyState>) => {
      void draft.drop(reply)
      mailbox.add({ type: 'replySent', mail: this.isClosed ? undefined : sent })
      emit.with({ isSendingMail: false, mailSent: new OneShot(sent) })
    }

    this.handle({
      opened: async (_, emit) => {
        const reply = await draft.find(new ReplyDraft({ subject: answerTo(mail), message: '', isSent: false }))
        emit.with({ reply, isSendingMail: reply.isSent })
        if (!reply.isSent) return
        // The page that has sent it tells of a failure.
        const sent = await mails.findReply(requestOf(reply)).catch(reportFault)
        if (sent) finish(reply, sent, emit)
        else emit.with({ isSendingMail: false })
      },
      replyChanged: ({ changes }, emit) => {
        const reply = this.state.reply!.with({ ...changes, isSent: false })
        emit.with({ reply })
        draft.type(reply)
      },
      sendReply: async (_, emit) => {
        if (this.state.isSendingMail) return
        const reply = this.state.reply!.with({ isSent: true })
        emit.with({ reply, isSendingMail: true })
        analytics.trackEvent('Vixo Mail - Send Clicked')
        void draft.keep(reply)
        try {
          finish(reply, await mails.sendReply(requestOf(reply)), emit)
        } catch (error) {
          emit.with({ isSendingMail: false })
          showFailure(error)
          reportFault(error)
          if (!isRefusal(error)) mailbox.add({ type: 'replySent' })
        }
      },
      cancelReply: () => {
        // One that is on its way may come back.
        if (!this.state.isSendingMail) return draft.drop()
      },
    })
  }
}

export const mailReplyController = new Token<MailReplyController, [mail: Mail]>('MailReplyController')
