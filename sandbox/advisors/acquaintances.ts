import { type Clock, day } from '../clock.ts'
import type { Customer, Customers } from '../marketplace/customers.ts'
import type { Advisor } from './advisor.ts'
import type { Attendance } from './attendance.ts'

/** Which advisors a customer likes, and when they last talked. */
export class Acquaintances {
  /** By customer, then by listing: since when. */
  readonly #favorites = new Map<number, Map<number, number>>()
  readonly #contacts = new Map<number, Map<number, number>>()

  /** Customers who have paid for a reading know some advisors. */
  constructor(
    customers: Customers,
    advisors: readonly Advisor[],
    private readonly clock: Clock,
  ) {
    for (const { id, firstBilledMinuteDate } of customers.all) {
      if (!firstBilledMinuteDate) continue
      const liked = advisors
        .slice(0, 23)
        .map(({ listingId }, index) => [listingId, clock.now() - (index + 2) * 6 * day] as const)
      this.#favorites.set(id, new Map(liked))
      this.#contacts.set(id, new Map(liked.filter((_, index) => index % 3 === 0)))
    }
  }

  isFavorite(customer: Customer | undefined, advisor: Advisor): boolean {
    return this.#favorites.get(customer?.id ?? 0)?.has(advisor.listingId) ?? false
  }

  setFavorite(customer: Customer, advisor: Advisor, isFavorite: boolean) {
    const favorites = this.#favorites.get(customer.id) ?? new Map<number, number>()
    this.#favorites.set(customer.id, favorites)
    favorites.delete(advisor.listingId)
    if (isFavorite) favorites.set(advisor.listingId, this.clock.now())
  }

  lastContact(customer: Customer | undefined, advisor: Advisor): number | undefined {
    return this.#contacts.get(customer?.id ?? 0)?.get(advisor.listingId)
  }

  /** A customer's favorites in one of the orders that the list of favorites offers. */
  favoritesOf(customer: Customer, advisors: readonly Advisor[], attendance: Attendance, sortId: number): Advisor[] {
    const since = this.#favorites.get(customer.id) ?? new Map<number, number>()
    const lastContact = (advisor: Advisor) => this.lastContact(customer, advisor) ?? 0
    const isAvailable = (advisor: Advisor) => Number(attendance.isReachable(advisor))
    const byContact = (a: Advisor, b: Advisor) => lastContact(b) - lastContact(a)
    const byDate = (a: Advisor, b: Advisor) => since.get(b.listingId)! - since.get(a.listingId)!
    const orders: Record<number, typeof byDate> = {
      1: (a, b) => -byDate(a, b),
      3: byContact,
      4: byDate,
      5: (a, b) => a.name.localeCompare(b.name),
      6: (a, b) => isAvailable(b) - isAvailable(a) || byContact(a, b),
    }
    const order = orders[sortId] ?? byDate
    return advisors.filter(({ listingId }) => since.has(listingId)).sort((a, b) => order(a, b) || byDate(a, b))
  }
}
