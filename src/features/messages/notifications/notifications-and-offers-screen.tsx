import { useCallback } from 'react'
import emptyTray from '#assets/pictures/empty-tray.svg'
import { useReactions, useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'
import { EmptyResultsView, FailedResultsView } from '#ui/layout/empty-results-view.tsx'
import { RetryLine } from '#ui/layout/retry-line.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { SwipeAway } from '#ui/lists/swipe-away.tsx'
import { PageProgress } from '#ui/web/page-progress.tsx'
import { inbox } from './inbox-repository.ts'
import { notificationsAndOffersController } from './notifications-and-offers-controller.ts'
import style from './notifications-and-offers-screen.module.css'
import { registerNotifications } from './register.ts'

services.load(registerNotifications)

/** News and offers for the customer. */
export default function NotificationsAndOffersScreen() {
  const navigation = useNavigation()
  const load = { type: 'load' } as const
  const controller = useController(notificationsAndOffersController)
  const { isLoading, hasFailed } = useScreenState(controller)
  const messages = useScreenState(services.get(inbox), ({ messages }) => messages)
  useReturn(() => controller.add(load))
  useReactions(controller, ({ messageToDisplay }) => {
    messageToDisplay?.take((message) => {
      void navigation.pushNamedRoute('notificationsAndOffersDetails', { extra: { message } })
    })
  })

  const drawRow = useCallback(
    (message: InAppMessage) => (
      <SwipeAway action="Delete" onGone={() => controller.add({ type: 'deleteNotification', message })}>
        <Notification message={message} onOpen={() => controller.add({ type: 'openNotification', message })} />
      </SwipeAway>
    ),
    [controller],
  )
  const retry = () => controller.add(load)
  return (
    <TopBarPage title="Notifications">
      <div className={style.page}>
        {isLoading && <PageProgress />}
        <List
          label="News and offers"
          className={style.list}
          rows={messages ?? []}
          rowKey={idOf}
          empty={
            messages ? (
              <EmptyResultsView
                image={emptyTray}
                title="You're All Caught Up"
                message="Check back soon to explore special offers and free minutes from advisors"
              />
            ) : (
              hasFailed && <FailedResultsView isRetrying={isLoading} onRetry={retry} />
            )
          }
        >
          {drawRow}
        </List>
        {messages && hasFailed && (
          <div className={style.failure}>
            <RetryLine message="New notifications couldn’t be loaded." isRetrying={isLoading} onRetry={retry} />
          </div>
        )}
      </div>
    </TopBarPage>
  )
}

const idOf = ({ messageId }: InAppMessage) => messageId

const Notification = ({ message, onOpen }: { message: InAppMessage; onOpen(): void }) => (
  <button type="button" className={style.row} onClick={onOpen}>
    {message.read ? <i className={style.dot} /> : <i className={style.dot} role="img" aria-label="Unread" />}
    <span className={style.text}>
      <span className={style.title}>{message.title}</span>
      <span>{message.subtitle}</span>
      {message.expiresAt && <span>Expires on {formatDateTime(message.expiresAt, 'MM-dd-yyyy')}</span>}
    </span>
  </button>
)
