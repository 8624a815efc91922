import type { Analytics } from '#core/analytics/index.ts'
import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import { remember } from '#core/platform/remember.ts'
import type { Listing } from '#data/models/listing.ts'
import type { Mail } from '#data/models/mail.ts'
import type { MailRepository } from './mail-repository.ts'
import type { MailboxController } from './mailbox-controller.ts'

type MailDetailEvent =
  | { type: 'opened' }
  /** Without a body, as lists may hold it, the mail is asked for whole. */
  | { type: 'loadMail' }
  /** Ahead of the customer's wish to see them. */
  | { type: 'loadAdvisor' }
  | { type: 'viewAdvisor' }
  | { type: 'replyClicked' }
  | { type: 'deleteMail' }

interface MailDetailState {
  readonly mailDetail: Mail
  readonly isLoadingMail: boolean
  readonly hasMailFailed: boolean
  /** The customer waits for the advisor. */
  readonly isLoadingAdvisor: boolean
  readonly navigateToAdvisorDetail: OneShot<Listing> | null
  readonly isDeletingMail: boolean
  readonly mailDeleted: OneShot<true> | null
  /** The advisor couldn't be found. */
  readonly failed: OneShot<unknown> | null
}

interface Services {
  readonly mails: MailRepository
  readonly mailbox: MailboxController
  readonly findAdvisor: (listingId: number) => Promise<Listing>
  readonly analytics: Analytics
  /** The mail couldn't be deleted. The customer may have left it by then. */
  readonly showFailure: (error: unknown) => void
}

/** A mail that the customer has opened. */
export class MailDetailController extends ScreenController<MailDetailEvent, MailDetailState> {
  constructor({ mails, mailbox, findAdvisor, analytics, showFailure }: Services, mail: Mail) {
    super({
      mailDetail: mail,
      isLoadingMail: false,
      hasMailFailed: false,
      isLoadingAdvisor: false,
      navigateToAdvisorDetail: null,
      isDeletingMail: false,
      mailDeleted: null,
      failed: null,
    })
    const lookUp = remember(() => findAdvisor(mail.serviceId))

    this.handle({
      opened: () => {
        this.add({ type: 'loadMail' })
        this.add({ type: 'loadAdvisor' })
      },
      loadMail: whenIdle(async (_, emit) => {
        if (mail.body !== null) return
        emit.with({ isLoadingMail: true, hasMailFailed: false })
        try {
          emit.with({ isLoadingMail: false, mailDetail: await mails.getMail(mail) })
        } catch (error) {
          emit.with({ isLoadingMail: false, hasMailFailed: true })
          reportFault(error)
        }
      }),
      loadAdvisor: () => {
        if (mail.serviceId > 0) lookUp().catch(() => {})
      },
      viewAdvisor: whenIdle(async (_, emit) => {
        emit.with({ isLoadingAdvisor: true })
        try {
          const advisor = await lookUp()
          analytics.trackEvent('Vixo Mail - View Advisor CTA Clicked')
          emit.with({ isLoadingAdvisor: false, navigateToAdvisorDetail: new OneShot(advisor) })
        } catch (error) {
          emit.with({ isLoadingAdvisor: false, failed: failureOf(error) })
        }
      }),
      replyClicked: () => analytics.trackEvent('Vixo Mail - Reply CTA Clicked'),
      deleteMail: whenIdle(async (_, emit) => {
        emit.with({ isDeletingMail: true })
        try {
          await mails.deleteMails(mail.mailbox, [mail.mailId])
          mailbox.add({ type: 'mailDeleted', mail, hasLeft: this.isClosed })
          emit.with({ isDeletingMail: false, mailDeleted: new OneShot(true) })
        } catch (error) {
          emit.with({ isDeletingMail: false })
          showFailure(error)
          reportFault(error)
        }
      }),
    })
  }
}

export const mailDetailController = new Token<MailDetailController, [mail: Mail]>('MailDetailController')
