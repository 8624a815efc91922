import transcriptsOff from '#assets/pictures/transcripts-off.svg'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, usePage, useReturn } from '#core/navigation/index.ts'
import { InlineButton } from '#ui/controls/inline-button.tsx'
import { showMessageDialog } from '#ui/dialogs/index.ts'
import { EmptyResultsView, FailedResultsView, LoadingResultsView } from '#ui/layout/empty-results-view.tsx'
import { LoadingOverlay } from '#ui/layout/loading-overlay.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { registerChatServices } from '../register.ts'
import { type ChatTranscriptsState, chatTranscriptsController } from './chat-transcripts-controller.ts'
import style from './chat-transcripts-screen.module.css'
import { TranscriptSummaryRow } from './transcript-summary-row.tsx'
import { TranscriptsEmptyView } from './transcripts-empty-view.tsx'

services.load(registerChatServices)

/** With whom the customer has chatted. */
export default function ChatTranscriptsScreen() {
  const page = usePage()
  const controller = useController(chatTranscriptsController)
  const state = useScreenState(controller)
  const load = () => controller.add({ type: 'load' })
  useReturn(load)

  const optOut = async () => {
    const choice = await showMessageDialog(page, {
      title: 'Opt Out & Delete Transcripts',
      message: 'Opting out of chat transcripts will delete all existing and future transcripts on your account.',
      secondText: 'Cancel',
      confirmText: 'Opt Out',
    })
    if (choice === 'confirm') controller.add({ type: 'optOut' })
  }
  return (
    <TopBarPage title="Chat Transcripts">
      {state.type === 'loading' && <LoadingResultsView />}
      {state.type === 'failed' && <FailedResultsView onRetry={load} />}
      {state.type === 'optedOut' && (
        <EmptyResultsView
          image={transcriptsOff}
          title="This account is opted-out of saving chat transcripts."
          message="If the opt-out was processed in error, please contact our Customer Support team and we’ll look into this as soon as possible."
        />
      )}
      {state.type === 'loaded' && <Summaries state={state} onOptOut={() => void optOut()} />}
    </TopBarPage>
  )
}

interface SummariesProps {
  state: Extract<ChatTranscriptsState, { type: 'loaded' }>
  onOptOut(): void
}

function Summaries({ state: { sessions, summaries, isOptingOut = false }, onOptOut }: SummariesProps) {
  if (summaries.length === 0) return <TranscriptsEmptyView />
  return (
    <LoadingOverlay isLoading={isOptingOut}>
      <List
        label="Chats by advisor"
        rows={summaries}
        rowKey={({ advisorId }) => advisorId}
        header={
          <div className={style.header}>
            <h2>Chat With</h2>
            <InlineButton className={style.optOut} onClick={onOptOut}>
              Opt-out of saving my transcripts
            </InlineButton>
          </div>
        }
      >
        {(summary) => <TranscriptSummaryRow summary={summary} sessions={sessions} />}
      </List>
    </LoadingOverlay>
  )
}
