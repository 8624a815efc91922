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

/** The day that it is there, without a time. */
export function californiaToday(now: number = Date.now()): DateTime {
  const there = new TZDate(now, zone)
  return new DateTime(Date.UTC(there.getFullYear(), there.getMonth(), there.getDate()))
}
