import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, systemClock, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { isRefusal, reportFault } from '#core/network/index.ts'
import { DateTime } from '#core/values/date-time.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { type Mail, MailReplyRequest } from '#data/models/mail.ts'
import type { MailRepository } from './mail-repository.ts'
import type { MailboxController, ReplyDraft } from './mailbox-controller.ts'
import { replyBody } from './reply-body.ts'

export interface MailReplyState {
  readonly isSendingMail: boolean
  /** The reply as its own page shows it. */
  readonly mailSent: OneShot<Mail> | null
}

interface Services {
  readonly mails: MailRepository
  readonly mailbox: MailboxController
  /** The customer may have left the page by then. */
  readonly showFailure: (error: unknown) => void
  readonly analytics: Analytics
  readonly clock?: Clock
}

/** The customer's answer to a mail. It is sent even if its page is left meanwhile. */
export class MailReplyController extends ScreenController<{ type: 'sendReply' } & ReplyDraft, MailReplyState> {
  constructor(services: Services, mail: Mail) {
    super({ isSendingMail: false, mailSent: null })
    const { mails, mailbox, showFailure, analytics, clock = systemClock } = services

    this.handle({
      sendReply: whenIdle(async ({ subject, message }, emit) => {
        emit.with({ isSendingMail: true })
        analytics.trackEvent('Vixo Mail - Send Clicked')
        const reply = new MailReplyRequest({
          body: replyBody(message, mail),
          inReferenceToMailId: mail.mailId,
          recipientList: mail.senderName,
          subject,
          setDateFormatted: formatDateTime(DateTime.local(clock.now()), 'MMM d, yyyy HH:mm a'),
        })
        // The page may be left and opened anew meanwhile.
        mailbox.drafts.set(mail.mailId, { subject, message })
        try {
          const sent = await mails.sendReply(reply)
          mailbox.drafts.delete(mail.mailId)
          mailbox.add({ type: 'replySent', mail: this.isClosed ? undefined : sent })
          emit.with({ isSendingMail: false, mailSent: new OneShot(sent) })
        } catch (error) {
          emit.with({ isSendingMail: false })
          showFailure(error)
          reportFault(error)
          if (!isRefusal(error)) mailbox.add({ type: 'replySent' })
        }
      }),
    })
  }
}

export const mailReplyController = new Token<MailReplyController, [mail: Mail]>('MailReplyController')
