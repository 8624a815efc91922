/**
 * Paid chats. What the app needs of them besides their pages: the end of a session that its last run has left open.
 *
 * `ChatInitiationController` asks the advisor and makes a `LiveChat`: the session with its status calls (`RunningSession`)
 * and its channels (`ChatChannelService`). The page of the talk takes it over. There, a line goes this way:
 *
 *     MessageComposer → "sendMessage" → ChatSessionController: the line is in sight at once, as `ChatLine`
 *       → ChatChannelService → Outbox: in order, again after a failure, never twice → RealTimeConnection → the advisor
 *     the advisor, and the echo of one's own lines → RealTimeConnection: from where it was interrupted, each event once
 *       → ChatChannelService: an echo tells the Outbox that its line has arrived → "lineMoved"
 *                             a line of the advisor, a receipt, somebody who types → "messageUpdated"
 *       → ChatSessionController → `talk/lines.ts` → ChatMessageList
 *
 * Beside it `PaidTime` keeps the meter, `Absence` and `InactivityTimer` notice that nobody is there, and `Farewell` ends it.
 */
export { registerChatSessions, unfinishedChats } from './session/register.ts'
