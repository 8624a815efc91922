import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import type { AvailableTime, Schedule } from '#data/models/listing.ts'

/** "13:05:00" as "1:05 PM". */
function formatTimeOfDay(time: string): string {
  const [, hours, minutes] = /(\d\d):(\d\d):\d\d/.exec(time) ?? []
  if (!hours) return ''
  if (hours === '00' && minutes === '00') return 'Midnight'
  return `${Number(hours) % 12 || 12}:${minutes} ${Number(hours) < 12 ? 'AM' : 'PM'}`
}

export function formatTimeSlot({ startTime, endTime }: AvailableTime): string {
  const [start, end] = [startTime, endTime].map((time) => formatTimeOfDay(time ?? ''))
  if (!start || !end) return ''
  return start === 'Midnight' && end === 'Midnight' ? '24 hours' : `${start} - ${end}`
}

/** "2026-03-04T00:00:00" as "Wed, Mar 4", in whatever time zone the customer is. */
export function formatDayLabel(day: string | null): string {
  try {
    return formatDateTime(DateTime.fromJson(day?.slice(0, 10)), 'EEE, MMM d')
  } catch {
    return ''
  }
}

export function findToday(schedule: readonly Schedule[], now = new Date()) {
  const today = DateTime.local(now).toJson().slice(0, 11)
  return schedule.find(({ day }) => day?.startsWith(today))
}
