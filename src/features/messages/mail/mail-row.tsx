import { useScreenState } from '#core/controller/index.ts'
import type { Mail } from '#data/models/mail.ts'
import { mailDate } from './mail-date.ts'
import style from './mail-row.module.css'
import type { MailboxController } from './mailbox-controller.ts'

/** In px. */
export const rowHeight = 72

interface Props {
  mail: Mail
  mailbox: MailboxController
  onOpen(mail: Mail): void
}

/** A mail in its folder. While the customer chooses mails to delete, a tap ticks it instead of opening it. */
export function MailRow({ mail, mailbox, onOpen }: Props) {
  const isEditMode = useScreenState(mailbox, ({ isEditMode }) => isEditMode)
  const isSelected = useScreenState(mailbox, ({ selectedMails }) => selectedMails.includes(mail.mailId))
  const content = (
    <>
      <span className={style.sender}>{mail.senderName}</span>
      <span className={style.date}>{mailDate(mail, 'MM/dd/yyyy')}</span>
      <span className={style.subject}>{mail.subject}</span>
      {!mail.isRead && <i className={style.dot} role="img" aria-label="Unread" />}
    </>
  )
  if (!isEditMode) {
    return (
      <button type="button" className={style.row} data-unread={!mail.isRead || undefined} onClick={() => onOpen(mail)}>
        {content}
      </button>
    )
  }
  return (
    <label className={style.row} data-unread={!mail.isRead || undefined}>
      <input
        type="checkbox"
        checked={isSelected}
        onChange={() => mailbox.add({ type: 'toggleSelection', mailId: mail.mailId })}
      />
      {content}
    </label>
  )
}
