import { advisorOfChat, linesOfChat } from '../chats/past-chats.ts'
import { day } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { cents, priceOf } from './prices.ts'
import { type ChatLine, type Kind, Meter } from './records.ts'

/** What follows each other in the history, from the newest entry on. After the last it begins again. */
const customs: readonly (Kind | 'payment')[] = [
  ...(['chat', 'payment', 'chat', 'call', 'chat', 'chat', 'payment'] as const),
  ...(['chat', 'chat', 'call', 'chat', 'chat', 'chat', 'payment'] as const),
]
const mostChats = 45
const latestDaysAgo = [1, 2, 3, 5, 6]
/** How many entries there are in the month before this one, the one before that… */
const entriesByMonth = [43, 20, 0, 7]

/** When something happened, the newest first. */
function moments(now: number): number[] {
  const today = new Date(now)
  const morningOf = (monthsAgo: number, date: number) =>
    new Date(today.getFullYear(), today.getMonth() - monthsAgo, date, 10).getTime()
  const found = latestDaysAgo.map((days) => morningOf(0, today.getDate() - days))
  for (const [index, count] of entriesByMonth.entries()) {
    const start = morningOf(index + 1, 1)
    const missing = count - found.filter((moment) => moment >= start && moment < morningOf(index, 1)).length
    const step = (Math.min(morningOf(index + 1, 28), found.at(-1)!) - start) / (missing + 1)
    for (let place = missing; place > 0; place--) found.push(start + place * step)
  }
  return found
}

/** Months of chats, calls and payments. What was paid, less what was spent, is what the customer has now. */
export function bringBookings({ advisors, world }: Ledger, customer: Customer) {
  const now = world.clock.now()
  const all = moments(now)
  let chats = 0
  const entries = all.map((at, index) => {
    const custom = index === all.length - 1 ? 'payment' : customs[index % customs.length]!
    const isOneTooMany = custom === 'chat' && chats === mostChats
    return { at, index, what: isOneTooMany ? 'call' : custom, chat: custom === 'chat' && !isOneTooMany ? chats++ : 0 }
  })

  for (const { at, index, what, chat } of entries.toReversed()) {
    const transactionId = 700_000 - index
    if (what === 'payment') {
      customer.payments.push({ id: transactionId, at, amount: 0, method: null, session: null })
      continue
    }
    const advisor = advisors.all[what === 'chat' ? advisorOfChat(chat) : index % 10]!
    const minutes = 1 + ((index * 5) % 11)
    const endedAt = at + minutes * 60_000 + index * 500
    // Now and then a redeemed offer has brought some minutes.
    customer.promoMinutes = index % 9 === 0 ? 3 : 0
    let lines: ChatLine[] | undefined
    customer.sessions.push({
      ...{ id: 9000 - index, transactionId, customer, advisor, kind: what },
      ...{ createdAt: at, meter: Meter.of(endedAt - at), paidSeconds: minutes * 60, endedAt, endReason: 1 },
      bill: priceOf(customer, advisor, minutes, at),
      isPaidLater: false,
      // Written when somebody reads them: some chats are very long.
      get lines() {
        lines ??= what === 'chat' ? linesOfChat(customer, advisor, at, chat) : []
        return lines
      },
      rating: index % 3 === 0 && endedAt < now - 7 * day ? { stars: 5, review: '', at: endedAt } : null,
      technicalRating: index === 8 ? { id: 1, rating: 1, comment: 'The connection was lost twice.' } : null,
    })
  }
  customer.promoMinutes = 0
  payFor(customer)
}

/**
 * Fills in the payments: some are for a chat and cost what it did, each other one is enough until the next, and one is what
 * the marketplace gave back.
 */
function payFor({ payments, sessions, paymentMethods, balance }: Customer) {
  const refund = payments.at(-4)!
  const charges = payments.filter((payment) => payment !== refund)
  for (const [index, charge] of charges.entries()) {
    charge.method = paymentMethods[index % paymentMethods.length]!
    const next = sessions.find(({ createdAt }) => createdAt > charge.at)
    if (index % 3 !== 1 || next?.kind !== 'chat' || next.createdAt - charge.at > day) continue
    next.isPaidLater = true
    Object.assign(charge, { session: next, at: next.createdAt + 30_000, amount: next.bill!.total })
  }

  let left = 0
  const topUps = charges.filter(({ session }) => !session)
  for (const [index, topUp] of topUps.entries()) {
    const until = topUps[index + 1]?.at ?? Number.POSITIVE_INFINITY
    const paid = sessions.filter(
      ({ createdAt, isPaidLater }) => !isPaidLater && createdAt > topUp.at && createdAt < until,
    )
    const spent = paid.reduce((sum, { bill }) => sum + bill!.total, 0)
    topUp.amount = Math.max(Math.ceil((spent - left) / 5) * 5, 10)
    left += topUp.amount - spent
  }
  refund.amount = cents(balance - left)
}
