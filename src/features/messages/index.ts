/**
 * Mail, notifications and push messages. A screen that uses the services below first says
 * `services.load(registerMessageServices)`.
 *
 *     const unread = useScreenState(services.get(inbox), ({ unread }) => unread)   null while nobody has counted
 *     useReturn(() => void services.get(inbox).refresh())
 *     void promptForPush(navigation, page)
 *     <RichText html={activity} onLink={async (link) => (await loadActivityLinks()).openActivityLink(link, page, navigation)} />
 */
import { quietly } from '#core/analytics/quietly.ts'
import { services } from '#core/locator/service-locator.ts'
import type { Page, PageStack } from '#core/navigation/index.ts'
import { pushPrompt } from './push/push-prompt.ts'
import { registerMessageServices } from './register.ts'

export { appBadge } from './app-badge.ts'
export { type InboxRepository, inbox } from './notifications/inbox-repository.ts'
export { NotificationBell } from './notifications/notification-bell.tsx'
export { registerMessageServices }

/** Asks the customer for push messages once ever, if they are still on `page`. Resolves when that is over. */
export function promptForPush(navigation: PageStack, page: Page): Promise<void> {
  services.load(registerMessageServices)
  const canOpen = () => navigation.top === page
  const openPage = () => navigation.pushNamedRoute('pushNotifications')
  return quietly('promptForPush', () => services.get(pushPrompt).promptOnce(canOpen, openPage))
}

/** Brings `openActivityLink`, for the links in loyalty activities. */
export const loadActivityLinks = () => import('./push/activity-links.ts')
