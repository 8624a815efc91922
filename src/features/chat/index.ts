/** Paid chats. What the app needs of them besides their pages: the end of a session that its last run has left open. */
export { registerChatSessions, unfinishedChats } from './session/register.ts'
