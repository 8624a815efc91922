import { TZDate } from '@date-fns/tz'
import { DateTime } from '#core/values/index.ts'

const zone = 'America/Los_Angeles'

/** The moment of a date that tells the clock in California, as offers and mails do. One with a zone of its own is one already. */
export function fromCalifornia(date: DateTime): Date {
  if (date.isUtc) return date.toDate()
  const fields = new Date(date.fields)
  const day = [fields.getUTCFullYear(), fields.getUTCMonth(), fields.getUTCDate()] as const
  const time = [fields.getUTCHours(), fields.getUTCMinutes(), fields.getUTCSeconds()] as const
  return new Date(new TZDate(...day, ...time, zone).getTime())
}

/** What the clocks there show at a moment. */
export function inCalifornia(moment: Date | number): DateTime {
  const there = new TZDate(new Date(moment).getTime(), zone)
  return new DateTime(there.getTime() - there.getTimezoneOffset() * 60_000)
}

/** The day that it is there, without a time. */
export function californiaToday(now: number): DateTime {
  const { fields } = inCalifornia(now)
  return new DateTime(fields - (fields % 86_400_000))
}
