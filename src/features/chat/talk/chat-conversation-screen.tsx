import { services } from '#core/locator/service-locator.ts'
import { usePage } from '#core/navigation/index.ts'
import { TranscriptScreen } from '../past/transcript-screen.tsx'
import { registerChatServices } from '../register.ts'
import { LiveChatScreen } from './live-chat-screen.tsx'

services.load(registerChatServices)

/** A conversation: the live one that the customer pays for, or one of the past. */
export default function ChatConversationScreen() {
  const { extra } = usePage('chatConversation')
  return 'transcript' in extra ? (
    <TranscriptScreen transcript={extra.transcript} />
  ) : (
    <LiveChatScreen live={extra.live} />
  )
}
