import { formatDateTime } from '#core/values/format-date-time.ts'
import type { Mail } from '#data/models/mail.ts'
import { cleanText } from '#ui/web/clean-html.ts'

const references: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Text as HTML that shows just that text. */
const escaped = (text: string) => text.replace(/[&<>"]/g, (character) => references[character]!)

/**
 * The customer's message with the mail that it answers below, dated as the marketplace dates it. Of the other side's markup
 * only text goes back.
 */
export function replyBody(message: string, { senderName, receivedDate, subject, body }: Mail) {
  const lines = escaped(message).replace(/\r\n?|\n/g, '<br>')
  const date = receivedDate ? formatDateTime(receivedDate, 'MM/d/yyyy') : ''
  return (
    `<p>${lines}</p><br>` +
    '------ Original Message ------<br>\n' +
    `    From: ${escaped(senderName)}<br>\n` +
    `    Sent: ${date}<br>\n` +
    `    Subject: ${escaped(subject)}<br>` +
    `<br>${cleanText(body ?? '')}`
  )
}
