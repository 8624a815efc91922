import { usePage } from '#core/navigation/index.ts'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { HtmlPageView } from '#ui/web/html-page-view.tsx'
import style from './notifications-and-offers-screen.module.css'

/** A notification in its own look. */
export default function NotificationDetailScreen() {
  const page = usePage('notificationsAndOffersDetails')
  const { title, html } = page.extra.message
  const shownTitle = title ?? 'Notifications'
  const explain = () =>
    void showMessageDialog(page, {
      title: 'Redeem',
      message: 'Ready to redeem your offer? Navigate to the Offers tab and click redeem.',
      isBlocking: true,
    })
  return (
    <TopBarPage title={shownTitle}>
      <div className={style.document}>
        <HtmlPageView title={shownTitle} html={html ?? ''} onClose={() => page.pop()} onLink={explain} />
      </div>
    </TopBarPage>
  )
}
