import notifications from '@material-symbols/svg-400/rounded/notifications.svg?raw'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { inbox } from './inbox-repository.ts'
import style from './notification-bell.module.css'

/** Leads to the notifications. Stands in the bar of the home page. */
export function NotificationBell() {
  const navigation = useNavigation()
  const hasNews = useScreenState(services.get(inbox), ({ unread }) => !!unread)
  return (
    <div className={style.bell}>
      <IconButton
        icon={notifications}
        size={30}
        label={hasNews ? 'Notifications, some unread' : 'Notifications'}
        onClick={() => void navigation.pushNamedRoute('notificationsAndOffers')}
      />
      {hasNews && <i className={style.dot} />}
    </div>
  )
}
