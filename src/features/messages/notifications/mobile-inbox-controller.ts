import type { Analytics } from '#core/analytics/index.ts'
import { OneShot, ScreenController, signal } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { InAppMessage } from '#data/models/in-app-messages.ts'
import type { InboxRepository } from './inbox-repository.ts'

type MobileInboxEvent =
  | { type: 'opened' }
  /** The customer is back at home. */
  | { type: 'catchUp' }
  | { type: 'messageViewed'; message: InAppMessage }
  | { type: 'unreadPromptViewed' }
  | { type: 'unreadPromptGoToNotifications' }
  | { type: 'unreadPromptNotNow' }

interface MobileInboxState {
  /** Several messages are unread: so many. */
  readonly showUnreadPrompt: OneShot<number> | null
  /** The only unread message. */
  readonly showMessage: OneShot<InAppMessage> | null
  readonly openNotifications: OneShot<true> | null
}

/** Watches the notifications for home, and tells the customer of news there. */
export class MobileInboxController extends ScreenController<MobileInboxEvent, MobileInboxState> {
  constructor(inbox: InboxRepository, analytics: Analytics) {
    super({ showUnreadPrompt: null, showMessage: null, openNotifications: null })
    this.handle({
      opened: async (_, emit) => {
        // Whoever has gone on to the notifications or the account meanwhile sees there what is unread.
        if (!(await inbox.refresh())) return
        const unread = inbox.state.messages?.filter(({ read }) => !read) ?? []
        // A message without a page is only counted: nobody could see it.
        if (unread.length === 1 && unread[0]!.html) return emit.with({ showMessage: new OneShot(unread[0]!) })
        if (unread.length < 2 || inbox.unreadPromptShown) return
        inbox.unreadPromptShown = true
        analytics.trackEvent('Mobile Inbox - Unread Message Popup Viewed')
        emit.with({ showUnreadPrompt: new OneShot(unread.length) })
      },
      catchUp: async () => {
        // Somebody may have signed in meanwhile, and has heard of nothing yet.
        if (inbox.state.unread === null) this.add({ type: 'opened' })
        else await inbox.refresh()
      },
      messageViewed: ({ message }) => inbox.markMessageOpened(message),
      unreadPromptViewed: () => analytics.trackEvent('Mobile Inbox - Unread Message Popup Viewed'),
      unreadPromptGoToNotifications: (_, emit) => {
        analytics.trackEvent('Mobile Inbox - Unread Message Popup Go To Notification Clicked')
        analytics.trackEvent('Mobile Inbox - Screen Viewed')
        emit.with({ openNotifications: signal() })
      },
      unreadPromptNotNow: () => analytics.trackEvent('Mobile Inbox - Unread Message Popup Not Now Clicked'),
    })
  }
}

export const mobileInboxController = new Token<MobileInboxController>('MobileInboxController')
