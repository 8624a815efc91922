import type { Customer } from './customers.ts'

/** What a customer's entries come to. */
export function pointsOf({ points }: Pick<Customer, 'points'>) {
  const sum = (entries: typeof points) => entries.reduce((total, entry) => total + entry.points, 0)
  const counted = points.filter(({ isPending }) => !isPending)
  return {
    available: sum(counted),
    awarded: sum(counted.filter((entry) => entry.points > 0)),
    redeemed: -sum(counted.filter((entry) => entry.points < 0)),
    pending: sum(points.filter(({ isPending }) => isPending)),
  }
}
