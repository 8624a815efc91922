import type { Mail } from '#data/models/mail.ts'
import { cleanText } from '#ui/web/clean-html.ts'
import { mailDate } from './mail-date.ts'

const references: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Text as HTML that shows just that text. */
const escaped = (text: string) => text.replace(/[&<>"]/g, (character) => references[character]!)

/** The customer's message with the mail that it answers below. Of the other side's markup only text goes back. */
export function replyBody(message: string, mail: Mail) {
  const { senderName, subject, body } = mail
  const lines = escaped(message).replace(/\r\n?|\n/g, '<br>')
  return (
    `<p>${lines}</p><br>` +
    '------ Original Message ------<br>\n' +
    `    From: ${escaped(senderName)}<br>\n` +
    `    Sent: ${mailDate(mail, 'MM/d/yyyy')}<br>\n` +
    `    Subject: ${escaped(subject)}<br>` +
    `<br>${cleanText(body ?? '')}`
  )
}
