/** A customer as the marketplace keeps one: the account's fields as they travel, and what never leaves the house. */
export interface Customer {
  id: number
  email: string | null
  username: string | null
  firstName: string | null
  lastName: string | null
  registeredAt: string
  phoneNumber: string | null
  hasAddedFundsInPast: boolean
}

export function seedCustomers(now: number): Customer[] {
  const registeredAt = new Date(now - 400 * 24 * 3600_000).toISOString()
  return [
    {
      id: 1001,
      email: 'customer@example.com',
      username: 'customer',
      firstName: 'Clara',
      lastName: 'Winter',
      registeredAt,
      phoneNumber: '12025550101',
      hasAddedFundsInPast: true,
    },
  ]
}
