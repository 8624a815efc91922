import close from '@material-symbols/svg-400/rounded/close.svg?raw'
import { usePage } from '#core/navigation/index.ts'
import { DateTime } from '#core/values/index.ts'
import { TopBarPage } from '#ui/layout/top-bar-page.tsx'
import { dollars } from '#ui/money/dollars.ts'
import { chatDateText, chatMoment } from './chat-dates.ts'
import style from './chat-info-screen.module.css'

const pattern = 'MM/dd/yyyy h:mm aa'

/** When a chat was, how long it took and what it cost. */
export default function ChatInfoScreen() {
  const { chatTranscriptKey: chat, serviceRateAmount: rate } = usePage('chatTranscriptInfo').extra
  const { advisorName, chatDate = null, chatDuration = 0 } = chat
  const minutes = Math.floor(chatDuration / 60)
  const start = chatMoment(chatDate)
  const end = Number.isFinite(start) ? DateTime.local(start + chatDuration * 1000).toJson() : ''
  const rows = {
    "Advisor's name:": advisorName,
    'Start Time:': chatDateText(chatDate, pattern),
    'End Time:': chatDateText(end, pattern),
    'Total Chat Length:': `${minutes} minutes at rate ${dollars(rate)}`,
    'Total Cost:': dollars(minutes * rate),
  }
  return (
    <TopBarPage title="Chat Info" backIcon={close} backLabel="Close">
      <div className={style.info}>
        <h2>Session Information</h2>
        <dl>
          {Object.entries(rows).map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </div>
    </TopBarPage>
  )
}
