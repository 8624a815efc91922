import chat from '@material-symbols/svg-400/rounded/chat_bubble.svg?raw'
import { useNavigation } from '#core/navigation/index.ts'
import { phone } from '#core/platform/index.ts'
import { AdvisorStatus } from '#data/models/advisor-status.ts'
import { ChatSource, webTrackOf } from '#data/models/chat-source.ts'
import type { Listing } from '#data/models/listing.ts'
import { AdvisorAvatar, conversationFor, startConversation } from '#features/advisors/index.ts'
import { Button } from '#ui/controls/button.tsx'
import style from './chat-again-panel.module.css'

interface Props {
  advisorName: string
  isLoading: boolean
  /** Null where there is none any more. */
  listing: Listing | null
}

/** The way from a chat of the past to the next one with the same advisor. */
export function ChatAgainPanel({ advisorName, isLoading, listing }: Props) {
  const navigation = useNavigation()
  const next = conversationFor(listing?.availability?.chat)
  const begin = () => {
    const webtrackId = webTrackOf(ChatSource.of('chatTranscript'), phone.name)
    startConversation(navigation, { listing: listing!, kind: 'chat', source: 'chat_transcript_page', webtrackId })
  }
  return (
    <div className={style.panel}>
      {isLoading ? (
        <span className={style.picture} />
      ) : (
        <AdvisorAvatar pictureUrl={listing?.pictureInChat ?? null} diameter={48} />
      )}
      <div className={style.about}>
        <p>Chat again with</p>
        <p className={style.name}>{advisorName}</p>
        <p className={style.status}>{listing?.status && AdvisorStatus.of(listing.status).text}</p>
      </div>
      <Button kind={next === 'arrange' ? 'outlined' : 'filled'} icon={chat} disabled={!next} onClick={begin}>
        Chat
      </Button>
    </div>
  )
}
