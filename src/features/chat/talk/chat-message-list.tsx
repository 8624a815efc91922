import { type ReactNode, useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useOccludedArea } from '#ui/fields/occluded-area.tsx'
import { List, type ListHandle } from '#ui/lists/list.tsx'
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

/** The lines of a conversation, the newest in sight. They are between two people, and in no recording of the screen. */
export function ChatMessageList({ lines, pictureUrl, hasDays = false, empty, footer }: Props) {
  const [rowsOf] = useState(() => rowMaker(hasDays))
  const rows = useMemo(() => rowsOf(lines, Date.now()), [rowsOf, lines])
  const drawRow = useCallback((row: ChatRow) => <ChatMessageBubble row={row} pictureUrl={pictureUrl} />, [pictureUrl])

  // A new line comes into sight wherever the reader is: they pay by the minute. The first ones are there from the start.
  const list = useRef<ListHandle>(null)
  const last = lines.at(-1)?.id
  const shown = useRef(last)
  useLayoutEffect(() => {
    if (shown.current !== undefined && shown.current !== last) void list.current!.scrollToEnd(250)
    shown.current = last
  }, [last])

  const area = useRef<HTMLDivElement>(null)
  useOccludedArea(area)

  return (
    <div ref={area} className={style.area}>
      <List
        ref={list}
        label="Messages"
        rows={rows}
        rowKey={idOf}
        fromEnd
        empty={empty}
        footer={footer}
        className={style.list}
      >
        {drawRow}
      </List>
    </div>
  )
}

const idOf = ({ line }: ChatRow) => line.id
