import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'

/** A chat's date in the time of this device; as it came where it can't be read, and nothing where there is none. */
export function chatDateText(date: string | null | undefined, pattern: string): string {
  const read = readDate(date)
  return read ? formatDateTime(read.toLocal(), pattern) : (date ?? '')
}

/** When a chat was, in milliseconds. One without a date that can be read counts as older than all others. */
export const chatMoment = (date: string | null) => readDate(date)?.toDate().getTime() ?? Number.NEGATIVE_INFINITY

function readDate(date: string | null | undefined) {
  try {
    return DateTime.fromJson(date)
  } catch {
    return undefined
  }
}
