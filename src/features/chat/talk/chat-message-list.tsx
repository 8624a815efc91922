import { type ReactNode, useCallback, useMemo, useState } from 'react'
import { List } from '#ui/lists/list.tsx'
import { ChatMessageBubble } from './chat-message-bubble.tsx'
import style from './chat-message-list.module.css'
import { type ChatLine, type ChatRow, rowMaker } from './lines.ts'

interface Props {
  lines: readonly ChatLine[]
  /** The advisor's. */
  pictureUrl: string | null
  /** Lines are set apart by day. */
  hasDays?: boolean
  empty?: ReactNode
  /** Follows the last line. */
  footer?: ReactNode
}

/** The lines of a conversation, the newest in sight. */
export function ChatMessageList({ lines, pictureUrl, hasDays = false, empty, footer }: Props) {
  const [rowsOf] = useState(() => rowMaker(hasDays))
  const rows = useMemo(() => rowsOf(lines, Date.now()), [rowsOf, lines])
  const drawRow = useCallback((row: ChatRow) => <ChatMessageBubble row={row} pictureUrl={pictureUrl} />, [pictureUrl])
  return (
    <List label="Messages" rows={rows} rowKey={idOf} fromEnd empty={empty} footer={footer} className={style.list}>
      {drawRow}
    </List>
  )
}

const idOf = ({ line }: ChatRow) => line.id
