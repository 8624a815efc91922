import errorIcon from '@material-symbols/svg-400/rounded/error-fill.svg?raw'
import type { ReactNode } from 'react'
import type { MessageState } from '#data/models/realtime.ts'
import { AdvisorAvatar } from '#features/advisors/index.ts'
import { Icon } from '#ui/controls/icon.tsx'
import style from './chat-message-bubble.module.css'
import type { ChatRow } from './lines.ts'

const receipts: Readonly<Record<MessageState, string>> = {
  irrelevant: 'Not Sent',
  fail: 'Not Sent',
  send: 'Send',
  publish: 'Publish',
  received: 'Delivered',
  read: 'Read',
}

interface Props {
  row: ChatRow
  /** The advisor's. */
  pictureUrl: string | null
}

/** A line of the conversation, with how far it has come and when it was written. */
export function ChatMessageBubble({ row: { line, day, time }, pictureUrl }: Props) {
  const hasFailed = line.state === 'fail' || line.state === 'irrelevant'
  // Lines of the past have surely been read.
  const receipt = line.isMe && receipts[line.state ?? 'read']
  return (
    <>
      {day && <ChatDaySeparator day={day} />}
      <div className={style.row} data-me={line.isMe}>
        {!line.isMe && <AdvisorAvatar pictureUrl={pictureUrl} diameter={32} />}
        {hasFailed && (
          <span className={style.failure}>
            <Icon svg={errorIcon} size={20} />
          </span>
        )}
        <Bubble isMe={line.isMe}>{line.body}</Bubble>
        <p className={style.footer} data-failed={hasFailed}>
          {[receipt, !hasFailed && time].filter(Boolean).join(', ')}
        </p>
      </div>
    </>
  )
}

interface BubbleProps {
  isMe?: boolean
  /** Stands alone on a white page, and names it. */
  isAlone?: boolean
  children: ReactNode
}

export function Bubble({ isMe = false, isAlone, children }: BubbleProps) {
  const Text = isAlone ? 'h1' : 'p'
  return (
    <Text className={style.bubble} data-me={isMe} data-alone={isAlone} dir="auto">
      {children}
    </Text>
  )
}

const ChatDaySeparator = ({ day }: { day: string }) => (
  <p className={style.day}>
    <span>{day}</span>
  </p>
)
