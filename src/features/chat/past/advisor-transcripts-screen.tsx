import calendar from '@material-symbols/svg-400/rounded/calendar_month.svg?raw'
import { addDays, subDays } from 'date-fns'
import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController, useNavigation, usePage, useReturn } from '#core/navigation/index.ts'
import { DateTime } from '#core/values/index.ts'
import type { TranscriptArgs } from '#data/chat-payload.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { DateButton } from '#ui/fields/date-button.tsx'
import { AwaitedResultsView } from '#ui/layout/empty-results-view.tsx'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { List } from '#ui/lists/list.tsx'
import { registerChatServices } from '../register.ts'
import { advisorTranscriptsController, dayOf } from './advisor-transcripts-controller.ts'
import style from './advisor-transcripts-screen.module.css'
import { chatDateText } from './chat-dates.ts'
import rowStyle from './transcript-row.module.css'
import { TranscriptsEmptyView } from './transcripts-empty-view.tsx'

services.load(registerChatServices)

/** From so many chats on the customer can choose some days. */
const many = 20

/** The chats with one advisor. */
export default function AdvisorTranscriptsScreen() {
  const { extra } = usePage('chatTranscriptDetails')
  const controller = useController(advisorTranscriptsController, extra)
  const { transcripts, isLoading, hasFailed, fromDate, tillDate } = useScreenState(controller)
  const loadAgain = () => controller.add({ type: 'changeDates' })
  useReturn(() => hasFailed && loadAgain())
  return (
    <TopBarPage title={extra.advisorName}>
      <div className={style.chats}>
        {extra.chats.length >= many && (
          <div className={style.filter}>
            <FilterDate
              label="From:"
              date={fromDate}
              onPick={(date) => controller.add({ type: 'changeDates', fromDate: date })}
            />
            <FilterDate
              label="To:"
              date={tillDate}
              onPick={(date) => controller.add({ type: 'changeDates', tillDate: date })}
            />
          </div>
        )}
        {isLoading || hasFailed ? (
          <AwaitedResultsView hasFailed={hasFailed} onRetry={loadAgain} />
        ) : transcripts.length === 0 ? (
          <TranscriptsEmptyView />
        ) : (
          <List label="Chats" rows={transcripts} rowKey={({ sessionId }) => sessionId}>
            {(transcript) => <TranscriptRow transcript={transcript} />}
          </List>
        )}
      </div>
    </TopBarPage>
  )
}

interface FilterDateProps {
  label: string
  date: DateTime | null
  onPick(date: DateTime | null): void
}

function FilterDate({ label, date, onPick }: FilterDateProps) {
  const shown = date?.toDate() ?? new Date()
  return (
    <div className={style.date}>
      {label}
      <DateButton
        date={date}
        earliest={DateTime.local(subDays(shown, 3650))}
        latest={DateTime.local(addDays(new Date(), 1))}
        onPick={onPick}
        aria-label={`${label} ${date ? dayOf(date) : 'Select date'}`}
      >
        <Icon svg={calendar} size={20} />
        {date ? dayOf(date) : 'Select date'}
      </DateButton>
    </div>
  )
}

function TranscriptRow({ transcript }: { transcript: TranscriptArgs }) {
  const navigation = useNavigation()
  const { chatDate, chatDuration = 0 } = transcript
  const open = () => void navigation.pushNamedRoute('chatConversation', { extra: { transcript } })
  return (
    <button className={rowStyle.row} onClick={open}>
      <span className={rowStyle.title}>{chatDateText(chatDate, 'MMM dd, yyyy h:mm:ss a') || '-'}</span>
      <span />
      <span className={rowStyle.detail}>{Math.floor(chatDuration / 60)} mins</span>
    </button>
  )
}
