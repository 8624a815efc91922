// Stands apart from the index, since the start of the app shows no dates and shouldn't load what formats them.
import { tz } from '@date-fns/tz'
import { format } from 'date-fns'
import type { DateTime } from './date-time.ts'

/** Shows the fields as they were sent, 'MM/dd/yy' or the like. Take `date.toLocal()` for the time of this device. */
export const formatDateTime = (date: DateTime, pattern: string) => format(date.fields, pattern, { in: tz('UTC') })
