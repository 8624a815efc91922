import { useEffect } from 'react'
import { useScreenState } from '#core/controller/index.ts'
import { useController, useNavigation, useReturn } from '#core/navigation/index.ts'
import type { ChatTranscript } from '#data/models/chat-history.ts'
import { advisorStatusesController } from './advisor-statuses-controller.ts'
import { chatDateText } from './chat-dates.ts'
import { transcriptArgsOf } from './transcript-args.ts'
import style from './transcript-row.module.css'

interface Props {
  /** The newest chat with the advisor, with the number of all. */
  summary: ChatTranscript
  /** Of all advisors. */
  sessions: readonly ChatTranscript[]
}

/** An advisor whom the customer has chatted with. */
export function TranscriptSummaryRow({ summary, sessions }: Props) {
  const navigation = useNavigation()
  const statuses = useController(advisorStatusesController)
  const { advisorId, listingId, advisorName, chatDate, count } = summary
  const status = useScreenState(statuses, (known) => known.get(listingId))
  // Only rows near those in sight are drawn.
  useEffect(() => statuses.add({ type: 'seen', listingId }), [statuses, listingId])
  useReturn(() => statuses.add({ type: 'seen', listingId }))

  const open = () => {
    const chats = sessions.filter((chat) => chat.advisorId === advisorId).map(transcriptArgsOf)
    const extra = { advisorId, advisorName: advisorName ?? '', chats }
    void navigation.pushNamedRoute('chatTranscriptDetails', { extra })
  }
  const lastDate = chatDateText(chatDate, 'MM/dd/yy')
  return (
    <button className={style.row} onClick={open}>
      <span className={style.title}>{advisorName}</span>
      <span>{`${count} ${count === 1 ? 'Chat' : 'Chats'}`}</span>
      <span className={style.status}>{status}</span>
      <span className={style.detail}>{lastDate && `Last ${lastDate}`}</span>
    </button>
  )
}
