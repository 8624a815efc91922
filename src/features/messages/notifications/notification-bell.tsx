import notifications from '@material-symbols/svg-400/rounded/notifications.svg?raw'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { registerMessageServices } from '../register.ts'
import { inbox } from './inbox-repository.ts'
import { mobileInboxController } from './mobile-inbox-controller.ts'
import style from './notification-bell.module.css'

services.load(registerMessageServices)

/** Nobody has asked for it: where its code can't be loaded, the dot on the bell says enough. */
const showNews = (show: (news: typeof import('./news.tsx')) => void) => void import('./news.tsx').then(show, () => {})

/** Tells of unread notifications. Stands in the bar of the home page, which knows where it leads. */
export function NotificationBell({ onTap }: { onTap(): void }) {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(mobileInboxController)
  const hasNews = useScreenState(services.get(inbox), ({ unread }) => !!unread)
  useReturn(() => controller.add({ type: 'catchUp' }))
  useReactions(controller, ({ openNotifications, showMessage, showUnreadPrompt }) => {
    openNotifications?.take(() => void navigation.pushNamedRoute('notificationsAndOffers'))
    showMessage?.take((message) => showNews((news) => news.showMessage(page, navigation, controller, message)))
    showUnreadPrompt?.take((count) => showNews((news) => news.showUnreadPrompt(page, controller, count)))
  })

  return (
    <div className={style.bell}>
      <IconButton
        icon={notifications}
        size={30}
        label={hasNews ? 'Notifications, some unread' : 'Notifications'}
        onClick={onTap}
      />
      {hasNews && <i className={style.dot} />}
    </div>
  )
}
