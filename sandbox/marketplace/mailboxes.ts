/*
 * Stores mails and fills a new mailbox with letters from advisors and a few replies to them.
 * Whatever comes in goes through `keepMail`, which numbers it and adds what was left out.
 */
import type { Advisor } from '../advisors/advisor.ts'
import { day } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { letters, particularLetters } from './letters.ts'
import type { Mail } from './records.ts'

/** Puts a mail on top of the customer's others. */
export function keepMail(
  { mails }: Customer,
  mail: Pick<Mail, 'advisor' | 'subject' | 'body' | 'at'> & Partial<Mail>,
): Mail {
  // The first mail gets 4701, and later ones one more than the highest that is still kept.
  const id = Math.max(4700, ...mails.map(({ id }) => id)) + 1
  const kept: Mail = { id, box: 'inbox', type: 11, isRead: true, cost: 0, isPaid: false, ...mail }
  mails.push(kept)
  return kept
}

export const nameFor = ({ name, firstName, email }: Customer) => name ?? firstName ?? email ?? 'you'

/** 45 mails that have come, one of them undated, and 3 that the customer has written. */
export function bringMails({ advisors, world }: Ledger, customer: Customer) {
  const writers = advisors.all.slice(0, 45)
  const now = world.clock.now()
  const write = (advisor: Advisor, index: number) =>
    (particularLetters[index] ?? letters[index % letters.length]!)(advisor, nameFor(customer))
  const written = writers.map((advisor, index) => ({
    advisor,
    at: index === writers.length - 1 ? null : now - (index * 2.3 + 0.2) * day,
    ...write(advisor, index),
  }))
  // Reverses the array itself: the newest mail is stored last and gets the highest id, and the
  // undated one moves to the front.
  for (const mail of written.reverse()) keepMail(customer, mail)

  for (const [index, text] of [
    'See you on Thursday then!',
    'That helped a lot.',
    'Can we move it to next week?',
  ].entries()) {
    // Counts from the newest: the 6th, 10th and 14th mail are answered, each six hours after it
    // came. The undated one is out of reach, so `at` is set.
    const { advisor, subject, body, at } = written.at(-(index * 4 + 6))!
    const quote = `------ Original Message ------<br>\n    From: ${advisor.name}<br>\n    Subject: ${subject}<br><br>${body}`
    keepMail(customer, {
      box: 'outbox',
      advisor,
      subject: `Re: ${subject}`,
      body: `<p>${text}</p><br>${quote}`,
      at: at! + day / 4,
    })
  }
}
