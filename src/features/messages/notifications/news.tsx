import notificationsUnread from '@material-symbols/svg-400/rounded/notifications_unread.svg?raw'
import { useEffect, useRef } from 'react'
import { useIsInSight } from '#core/controller/index.ts'
import type { PageStack } from '#core/navigation/index.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'
import { followContentLink } from '#features/links/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { CloseButton } from '#ui/controls/close-button.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import { DialogActions, DialogText, DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { type DialogOwner, openDialog } from '#ui/dialogs/index.ts'
import { HtmlPageView } from '#ui/web/html-page-view.tsx'
import type { MobileInboxController } from './mobile-inbox-controller.ts'
import style from './news.module.css'

/** Sends the event once what it tells of is in sight: the customer may have left home before it came. */
function Viewed({ tell }: { tell(): void }) {
  const isInSight = useIsInSight()
  const isTold = useRef(false)
  useEffect(() => {
    if (!isInSight || isTold.current) return
    isTold.current = true
    tell()
  }, [isInSight, tell])
  return null
}

/** Shows a message above home, in its own look. */
export function showMessage(
  page: DialogOwner,
  navigation: PageStack,
  controller: MobileInboxController,
  message: InAppMessage,
) {
  const title = message.title ?? 'Notification'
  const html = message.html ?? ''
  void openDialog(
    page,
    (close) => (
      <div className={style.message}>
        <Viewed tell={() => controller.add({ type: 'messageViewed', message })} />
        <HtmlPageView
          title={title}
          html={html}
          isTransparent
          onClose={close}
          onLink={(link) => {
            close()
            void followContentLink(link, navigation)
          }}
        />
        {!/action:\/\/close/i.test(html) && <CloseButton className={style.close} onClick={() => close()} />}
      </div>
    ),
    { label: title, hasOwnLook: true },
  )
}

/** Tells that several messages are unread. */
export function showUnreadPrompt(page: DialogOwner, controller: MobileInboxController, count: number) {
  void openDialog(page, (close) => {
    const answer = (type: 'unreadPromptGoToNotifications' | 'unreadPromptNotNow') => () => {
      controller.add({ type })
      close()
    }
    return (
      <>
        <Viewed tell={() => controller.add({ type: 'unreadPromptViewed' })} />
        <div className={style.prompt}>
          <Icon svg={notificationsUnread} />
          <DialogTitle>New Notifications</DialogTitle>
        </div>
        <DialogText>
          You have {count} new unread notifications. Don’t miss out on important updates and exclusive offers!
        </DialogText>
        <DialogActions>
          <Button kind="text" onClick={answer('unreadPromptGoToNotifications')}>
            GO TO NOTIFICATIONS
          </Button>
          <Button kind="text" onClick={answer('unreadPromptNotNow')}>
            NOT NOW
          </Button>
        </DialogActions>
      </>
    )
  })
}
