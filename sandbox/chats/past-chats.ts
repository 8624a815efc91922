import type { Advisor } from '../advisors/advisor.ts'
import { Dice } from '../dice.ts'
import type { Customer } from '../marketplace/customers.ts'
import type { ChatLine } from '../marketplace/records.ts'
import { conversationist, greetingOf } from './answers.ts'

/** By whom each of a customer's past chats was held, the newest first: 22 of 45 by one advisor. */
export const advisorOfChat = (index: number) => (index % 2 === 0 && index < 44 ? 0 : 1 + (index % 9))
/** Most chats are short, and two of them make readers of long ones work. */
const linesIn = (index: number) => (index === 2 ? 200 : index === 4 ? 5000 : 6 + ((index * 7) % 23))

const questions = [
  'I can’t stop thinking about my sister’s wedding.',
  'Should I take the job in Lisbon?',
  'He hasn’t written since Tuesday.',
  'Honestly? Yes.',
  'I didn’t think of it that way.',
  'What about the money?',
  'My mother says the same.',
  'Thank you, that helps already.',
  'And if I wait until spring?',
  'We’ve known each other for eleven years & never argued.',
]

/** What was written in one of them. */
export function linesOfChat(customer: Customer, advisor: Advisor, startedAt: number, index: number): ChatLine[] {
  const count = linesIn(index)
  const dice = new Dice(`${advisor.name} ${count}`)
  let answerTo = conversationist(advisor, dice)
  const lines: ChatLine[] = [{ at: startedAt, isFromCustomer: false, text: greetingOf(customer.name, advisor) }]
  while (lines.length < count) {
    const at = startedAt + lines.length * 9000
    const before = lines.at(-1)!
    if (!before.isFromCustomer) {
      lines.push({ at, isFromCustomer: true, text: dice.pick(questions) })
      continue
    }
    const text = answerTo(before.text)
    // Nobody has that much to say: it begins again.
    if (text) lines.push({ at, isFromCustomer: false, text })
    else answerTo = conversationist(advisor, dice)
  }
  return lines
}
