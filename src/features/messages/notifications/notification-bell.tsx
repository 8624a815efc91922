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

/** Leads to the notifications, and tells of unread ones. Stands in the bar of the home page. */
export function NotificationBell() {
  const navigation = useNavigation()
  const page = usePage()
  const controller = useController(mobileInboxController)
  const hasNews = useScreenState(services.get(inbox), ({ unread }) => !!unread)
  useReturn(() => controller.add({ type: 'catchUp' }))
  useReactions(controller, ({ openNotifications, openAccount, showMessage, showUnreadPrompt }) => {
    openNotifications?.take(() => void navigation.pushNamedRoute('notificationsAndOffers'))
    openAccount?.take(() => navigation.navigateToRoute('account'))
    showMessage?.take((message) => showNews((news) => news.showMessage(page, navigation, controller, message)))
    showUnreadPrompt?.take((count) => showNews((news) => news.showUnreadPrompt(page, controller, count)))
  })

  return (
    <div className={style.bell}>
      <IconButton
        icon={notifications}
        size={30}
        label={hasNews ? 'Notifications, some unread' : 'Notifications'}
        onClick={() => controller.add({ type: 'bellTapped' })}
      />
      {hasNews && <i className={style.dot} />}
    </div>
  )
}
