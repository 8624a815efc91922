/**
 * Mail, notifications and push messages. A screen that uses the services below first says
 * `services.load(registerMessageServices)`.
 *
 *     const unread = useScreenState(services.get(inbox), ({ unread }) => unread)   null while nobody has counted
 *     useReturn(() => void services.get(inbox).refresh())
 *     if (await shouldPromptForPush()) void navigation.pushNamedRoute('pushNotifications')
 *     <RichText html={activity} onLink={async (link) => (await loadActivityLinks()).openActivityLink(link, page, navigation)} />
 */
import { services } from '#core/locator/service-locator.ts'
import { pushPrompt } from './push/push-prompt.ts'
import { registerMessageServices } from './register.ts'

export { appBadge } from './app-badge.ts'
export { type InboxRepository, inbox } from './notifications/inbox-repository.ts'
export { NotificationBell } from './notifications/notification-bell.tsx'
export { registerMessageServices }

/**
 * Whether to open the page "pushNotifications" now. It says yes once for each installation, so ask only where the page
 * opens at once.
 */
export function shouldPromptForPush(): Promise<boolean> {
  services.load(registerMessageServices)
  return services.get(pushPrompt).shouldPrompt()
}

/** Brings `openActivityLink`, for the links in loyalty activities. */
export const loadActivityLinks = () => import('./push/activity-links.ts')
