import { TZDate } from '@date-fns/tz'
import { format } from 'date-fns'
import type { Mail } from '#data/models/mail.ts'

/** When a mail came, in the customer's own time; nothing of an undated one. */
export function mailDate({ receivedDate }: Mail, pattern: string) {
  if (!receivedDate) return ''
  const moment = receivedDate.isUtc
    ? receivedDate.toDate()
    : new Date(new TZDate(receivedDate.toJson(), 'America/Los_Angeles').getTime())
  return format(moment, pattern)
}
