import deleteIcon from '@material-symbols/svg-400/rounded/delete.svg?raw'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useBackHandler, useController, useNavigation, usePage } from '#core/navigation/index.ts'
import type { Mail } from '#data/models/mail.ts'
import { Button } from '#ui/controls/button.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { showFailure, showMessageDialog } from '#ui/dialogs/index.ts'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { useHiddenOnScroll } from '#ui/lists/use-hidden-on-scroll.ts'
import { deletionQuestion } from './deletion-question.ts'
import { MailBody } from './mail-body.tsx'
import { mailDate } from './mail-date.ts'
import { mailDetailController } from './mail-detail-controller.ts'
import style from './mail-detail-screen.module.css'
import { mailboxController } from './mailbox-controller.ts'
import { registerMail } from './register.ts'

services.load(registerMail)

/** One mail, with the ways to answer it and to its advisor. */
export default function MailDetailScreen() {
  const navigation = useNavigation()
  const page = usePage('mailDetail')
  const { mailDetail, isFromReply = false } = page.extra
  const controller = useController(mailDetailController, mailDetail)
  const { isDeletingMail } = useScreenState(controller)
  const { isHidden, onScroll } = useHiddenOnScroll()

  useBackHandler(() => {
    services.get(mailboxController).add({ type: 'sentReplyLeft' })
    return true
  }, isFromReply)
  useReactions(controller, ({ mailDeleted, navigateToAdvisorDetail, failed }) => {
    mailDeleted?.take(() => page.pop())
    navigateToAdvisorDetail?.take((keyListing) => {
      void navigation.pushNamedRoute('advisorDetail', { extra: { keyListing } })
    })
    failed?.take((error) => void showFailure(page, error))
  })

  const remove = async () => {
    if ((await showMessageDialog(page, deletionQuestion(1))) === 'confirm') controller.add({ type: 'deleteMail' })
  }
  return (
    <TopBarPage title={mailDetail.subject} actions={<IconButton icon={deleteIcon} label="Delete" onClick={remove} />}>
      <LoadingOverlay isLoading={isDeletingMail}>
        <div className={style.page}>
          <MailHeader mail={mailDetail} />
          <MailBody controller={controller} onScroll={onScroll} />
          <MailActions mail={mailDetail} isHidden={isHidden} />
        </div>
      </LoadingOverlay>
    </TopBarPage>
  )
}

function MailHeader({ mail }: { mail: Mail }) {
  const isPaidKind = mail.mailType === 'payToView' || mail.mailType === 'paymentRequest'
  return (
    <dl className={style.header}>
      <dt>{mail.mailbox === 'outbox' ? 'To:' : 'From:'}</dt>
      <dd>{mail.senderName}</dd>
      <dt>Date:</dt>
      <dd>{mailDate(mail, 'MM/dd/yyyy h:mm a')}</dd>
      <dt>Subject:</dt>
      <dd data-lines="2">{mail.subject}</dd>
      {isPaidKind && (
        <>
          <dt>Amount:</dt>
          <dd>{mail.formattedCost}</dd>
        </>
      )}
    </dl>
  )
}

const canReply = (mail: Mail) => mail.mailbox !== 'outbox'
const hasAdvisor = ({ senderId, recipientId, serviceId }: Mail) => senderId !== recipientId && serviceId >= 1

function MailActions({ mail, isHidden }: { mail: Mail; isHidden: boolean }) {
  const navigation = useNavigation()
  const controller = useController(mailDetailController, mail)
  const { isLoadingAdvisor, mailDetail } = useScreenState(controller)
  if (!canReply(mail) && !hasAdvisor(mail)) return null

  const reply = () => {
    controller.add({ type: 'replyClicked' })
    void navigation.pushNamedRoute('mailDetailReply', { extra: mailDetail })
  }
  return (
    <div className={style.actions} data-hidden={isHidden}>
      {canReply(mail) && (
        <Button kind="outlined" onClick={reply}>
          Reply
        </Button>
      )}
      {hasAdvisor(mail) && (
        <Button isBusy={isLoadingAdvisor} onClick={() => controller.add({ type: 'viewAdvisor' })}>
          View Advisor
        </Button>
      )}
    </div>
  )
}
