import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import noTranscripts from '#assets/pictures/no-transcripts.svg'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import type { TranscriptArgs } from '#data/chat-payload.ts'
import { liveListingController } from '#features/advisors/index.ts'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { AwaitedResultsView, EmptyResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { ChatMessageList } from '../talk/chat-message-list.tsx'
import { ChatAgainPanel } from './chat-again-panel.tsx'
import { chatDateText } from './chat-dates.ts'
import { transcriptController } from './transcript-controller.ts'
import style from './transcript-screen.module.css'

/** A chat of the past, to be read and begun anew. */
export function TranscriptScreen({ transcript }: { transcript: TranscriptArgs }) {
  const navigation = useNavigation()
  const controller = useController(transcriptController, transcript)
  const { lines, hasFailed, chatDate, chatDuration } = useScreenState(controller)
  const advisor = useController(liveListingController, transcript.listingId)
  const { listing, hasFailed: isAdvisorGone } = useScreenState(advisor)
  const catchUp = () => {
    advisor.add({ type: 'load' })
    if (hasFailed) controller.add({ type: 'load' })
  }
  useReturn(catchUp)
  const rate = listing?.price

  const showInfo = () => {
    const chatTranscriptKey = {
      ...transcript,
      chatDate: chatDate || undefined,
      chatDuration: chatDuration ?? undefined,
    }
    void navigation.pushNamedRoute('chatTranscriptInfo', { extra: { chatTranscriptKey, serviceRateAmount: rate! } })
  }
  return (
    <TopBarPage
      title={chatDate === '' ? transcript.advisorName || 'Chat' : chatDateText(chatDate, 'MMM dd, yyyy')}
      actions={rate != null && lines && <IconButton icon={info} label="Chat information" onClick={showInfo} />}
    >
      <div className={style.transcript}>
        {lines ? (
          <ChatMessageList
            lines={lines}
            pictureUrl={listing?.pictureInChat ?? null}
            empty={<EmptyResultsView image={noTranscripts} title="There is no transcript of this chat." />}
          />
        ) : (
          <AwaitedResultsView hasFailed={hasFailed} onRetry={catchUp} />
        )}
        <ChatAgainPanel advisorName={transcript.advisorName} isLoading={!listing && !isAdvisorGone} listing={listing} />
      </div>
    </TopBarPage>
  )
}
