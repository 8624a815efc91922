/**
 * Mail, notifications and push messages. A screen that uses the services below first says
 * `services.load(registerMessageServices)`.
 *
 *     <AppTopBar title={…} actions={<NotificationBell />} />                       in home's bar
 *     const unread = useScreenState(services.get(inbox), ({ unread }) => unread)   null while nobody has counted
 *     useReturn(() => void services.get(inbox).refresh())
 *     if (await shouldPromptForPush()) void navigation.pushNamedRoute('pushNotifications')
 */
export { type InboxRepository, inbox } from './notifications/inbox-repository.ts'
export { NotificationBell } from './notifications/notification-bell.tsx'
export { shouldPromptForPush } from './push/should-prompt-for-push.ts'
export { registerMessageServices } from './register.ts'
