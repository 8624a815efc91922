import type { Advisor } from '../advisors/advisor.ts'
import { day } from '../clock.ts'
import { Dice } from '../dice.ts'
import type { Customer } from '../marketplace/customers.ts'
import type { Ledger } from '../marketplace/ledger.ts'
import { cents } from '../marketplace/prices.ts'
import { type ChatLine, Meter, type Session } from '../marketplace/records.ts'
import { conversationist, greetingOf } from './answers.ts'

/** By whom each of the 45 was held, the newest first: 22 by one advisor. */
const advisorOf = (index: number) => (index % 2 === 0 && index < 44 ? 0 : 1 + (index % 9))
/** Lines: most chats are short, and two of them make readers of long ones work. */
const linesIn = (index: number) => (index === 2 ? 200 : index === 4 ? 5000 : 6 + ((index * 7) % 23))

/** The chats that a customer has had over the last months, the oldest first. */
export function pastChats({ advisors, world }: Ledger, customer: Customer): Session[] {
  const now = world.clock.now()
  return Array.from({ length: 45 }, (_, index) => {
    const advisor = advisors.all[advisorOf(index)]!
    const startedAt = now - (index + 1) * 1.4 * day - (index % 5) * 3_000_000
    const minutes = 1 + ((index * 5) % 17)
    const rate = advisor.pricePerMinute ?? 0
    let lines: ChatLine[] | undefined
    return {
      id: 8001 + index,
      transactionId: 690_001 + index,
      customer,
      advisor,
      kind: 'chat' as const,
      createdAt: startedAt,
      meter: Meter.of(minutes * 60_000 + index * 1000),
      endedAt: startedAt + minutes * 60_000 + index * 1000,
      endReason: 1,
      bill: {
        minutes,
        freeMinutes: 0,
        rate,
        fee: 0.99,
        fullFee: 0.99,
        reduction: null,
        total: cents(minutes * rate + 0.99),
      },
      isPaidLater: false,
      /** Written when somebody reads them. */
      get lines() {
        lines ??= linesOf(customer, advisor, startedAt, linesIn(index))
        return lines
      },
      rating: null,
      technicalRating: null,
    }
  }).reverse()
}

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

function linesOf(customer: Customer, advisor: Advisor, startedAt: number, count: number): ChatLine[] {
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
