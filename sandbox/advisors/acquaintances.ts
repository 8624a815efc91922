import type { Customer } from '../marketplace/customers.ts'
import type { Advisor } from './advisor.ts'
import type { Attendance } from './attendance.ts'

export const isFavorite = (customer: Customer | undefined, advisor: Advisor): boolean =>
  customer?.favorites.has(advisor) ?? false

/** When they last talked. */
export function lastContact(customer: Customer | undefined, advisor: Advisor): number | undefined {
  return customer?.sessions.findLast((session) => session.advisor === advisor && session.bill)?.endedAt ?? undefined
}

/** The minutes that are free in the first reading: the card promises them by the same rule that the bill keeps. */
export const firstMinutesOf = (customer: Customer | undefined, advisor: Advisor): number =>
  lastContact(customer, advisor) === undefined ? advisor.freeMinutes : 0

/** A customer's favorites in one of the orders that the list of favorites offers. */
export function favoritesOf(customer: Customer, attendance: Attendance, sortId: number): Advisor[] {
  const since = customer.favorites
  const contactWith = (advisor: Advisor) => lastContact(customer, advisor) ?? Number.NEGATIVE_INFINITY
  const isAvailable = (advisor: Advisor) => Number(attendance.isReachable(advisor))
  const byContact = (a: Advisor, b: Advisor) => contactWith(b) - contactWith(a) || 0
  const byDate = (a: Advisor, b: Advisor) => since.get(b)! - since.get(a)!
  const orders: Record<number, typeof byDate> = {
    1: (a, b) => -byDate(a, b),
    3: byContact,
    4: byDate,
    5: (a, b) => a.name.localeCompare(b.name),
    6: (a, b) => isAvailable(b) - isAvailable(a) || byContact(a, b),
  }
  const order = orders[sortId] ?? byDate
  return [...since.keys()].sort((a, b) => order(a, b) || byDate(a, b))
}
