import type { Analytics } from '#core/analytics/index.ts'
import { latest, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'
import type { InboxRepository } from './inbox-repository.ts'

interface NotificationsAndOffersState {
  readonly isLoading: boolean
  readonly hasFailed: boolean
  readonly messageToDisplay: OneShot<InAppMessage> | null
}

type NotificationsAndOffersEvent =
  | { type: 'load' }
  | { type: 'openNotification'; message: InAppMessage }
  | { type: 'deleteNotification'; message: InAppMessage }

/** The notification centre. What it lists is the inbox's. */
export class NotificationsAndOffersController extends ScreenController<
  NotificationsAndOffersEvent,
  NotificationsAndOffersState
> {
  constructor(inbox: InboxRepository, analytics: Analytics) {
    super({ isLoading: true, hasFailed: false, messageToDisplay: null })
    this.handle({
      load: latest(async (_, emit) => {
        emit.with({ isLoading: true })
        analytics.trackEvent('Notification Viewed')
        try {
          await inbox.fetchInAppMessages()
          emit.with({ isLoading: false, hasFailed: false })
        } catch (error) {
          emit.with({ isLoading: false, hasFailed: true })
          reportFault(error)
        }
      }),
      openNotification: ({ message }, emit) => {
        void inbox.markMessageOpened(message)
        emit.with({ messageToDisplay: new OneShot(message) })
      },
      deleteNotification: async ({ message }, emit) => {
        const deleted = inbox.consumeMessage(message)
        if (inbox.state.messages) return deleted
        // It was the last of those that are listed.
        emit.with({ isLoading: true })
        await deleted
        if (inbox.state.messages) emit.with({ isLoading: false })
        else this.add({ type: 'load' })
      },
    })
  }
}

export const notificationsAndOffersController = new Token<NotificationsAndOffersController>(
  'NotificationsAndOffersController',
)
