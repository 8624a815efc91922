import { format } from 'date-fns'
import { fromCalifornia } from '#data/california.ts'
import type { Mail } from '#data/models/mail.ts'

/** When a mail came, in the customer's own time; nothing of an undated one. */
export const mailDate = ({ receivedDate }: Mail, pattern: string) =>
  receivedDate ? format(fromCalifornia(receivedDate), pattern) : ''
