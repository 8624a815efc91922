import { format } from 'date-fns'
import type { TimeToken } from '#core/realtime/index.ts'
import { DateTime } from '#core/values/index.ts'
import type { ChatTranscriptHistoryMessage } from '#data/models/chat-history.ts'
import type { MessageState } from '#data/models/realtime.ts'
import { decodeReferences } from '#ui/web/decode-references.ts'

/** A line of the conversation. */
export interface ChatLine {
  /** By which it is found again: the message's id, or when it was sent. */
  readonly id: string
  readonly isMe: boolean
  readonly body: string
  readonly writtenAt: number
  readonly timeToken: TimeToken | null
  /** How far a line of the customer has come; null in lines of the past and of the advisor. */
  readonly state: MessageState | null
}

type Lines = readonly ChatLine[]

/** Lines keep the order in which they came. Only one that was missed goes back to where it belongs. */
export function withLine(lines: Lines, line: ChatLine): Lines {
  if (line.timeToken === null) return [...lines, line]
  const { timeToken } = line
  let place = lines.length
  while (place > 0 && lines[place - 1]!.timeToken !== null && lines[place - 1]!.timeToken! > timeToken) place--
  return lines.toSpliced(place, 0, line)
}

/** A line only ever gets on: a late word about an earlier state changes nothing. */
const order: readonly (MessageState | null)[] = ['send', 'fail', 'received', 'read']

export function withState(
  lines: Lines,
  isMeant: (line: ChatLine) => boolean,
  state: MessageState,
  timeToken?: TimeToken,
): Lines {
  const place = lines.findLastIndex(isMeant)
  const line = lines[place]
  if (!line || order.indexOf(state) <= order.indexOf(line.state)) return lines
  return lines.with(place, { ...line, state, timeToken: timeToken ?? line.timeToken })
}

/** Whoever types an answer has read what has reached them. */
export const withAllRead = (lines: Lines): Lines =>
  lines.some(({ state }) => state === 'received')
    ? lines.map((line) => (line.state === 'received' ? { ...line, state: 'read' as const } : line))
    : lines

/** What the customer sent after the chat had ended hasn't reached the advisor. */
export const withEnd = (lines: Lines, endedAt: TimeToken | null): Lines =>
  endedAt === null
    ? lines
    : lines.map((line) => (line.isMe && (line.timeToken ?? 0n) > endedAt ? { ...line, state: 'fail' as const } : line))

/** The lines of a chat of the past. References such as "&amp;" become the text that they stand for, never markup. */
export function pastLines(messages: readonly ChatTranscriptHistoryMessage[], userId: number, session: string): Lines {
  let last = 0
  return messages.map(({ message, fromId, timestamp }, index) => {
    last = momentOf(timestamp) ?? last
    const id = `${session} ${index}`
    return {
      id,
      isMe: fromId === userId,
      body: decodeReferences(message),
      writtenAt: last,
      timeToken: null,
      state: null,
    }
  })
}

function momentOf(timestamp: string) {
  try {
    return DateTime.fromJson(timestamp).toDate().getTime()
  } catch {
    return undefined
  }
}

/** A line with what stands around it. */
export interface ChatRow {
  readonly line: ChatLine
  /** Begins a day: "today" or a date. */
  readonly day: string | null
  /** When it was written. Of lines that one side has written in the same minute only the last one tells. */
  readonly time: string | null
}

/** Makes the rows of a conversation. Give it one for each: rows that stay the same are the same objects, and aren't drawn again. */
export function rowMaker(hasDays: boolean) {
  const known = new WeakMap<ChatLine, ChatRow>()
  return (lines: Lines, now: number): readonly ChatRow[] => {
    const today = dateOf(now).day
    const dates = lines.map(dateOfLine)
    return lines.map((line, index) => {
      const { day, minute } = dates[index]!
      const isNewDay = hasDays && dates[index - 1]?.day !== day
      const isLastOfMinute = lines[index + 1]?.isMe !== line.isMe || dates[index + 1]!.minute !== minute
      const row = known.get(line)
      const label = !isNewDay ? null : day === today ? 'today' : format(line.writtenAt, 'MM/dd/yyyy')
      if (row && row.day === label && (row.time !== null) === isLastOfMinute) return row
      const made = { line, day: label, time: isLastOfMinute ? format(line.writtenAt, 'h:mm a') : null }
      known.set(line, made)
      return made
    })
  }
}

interface LineDate {
  /** Another number for each calendar day of this device. */
  readonly day: number
  readonly minute: number
}

const dates = new WeakMap<ChatLine, LineDate>()

/** Remembered, because with every new line all are looked at, and there may be thousands. */
function dateOfLine(line: ChatLine): LineDate {
  const date = dates.get(line) ?? dateOf(line.writtenAt)
  dates.set(line, date)
  return date
}

function dateOf(moment: number): LineDate {
  const date = new Date(moment)
  return { day: date.getFullYear() * 400 + date.getMonth() * 31 + date.getDate(), minute: Math.floor(moment / 60_000) }
}
