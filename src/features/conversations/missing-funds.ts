import type { FeesEnvelop } from '#data/models/funds.ts'
import { dollars } from '#ui/money/dollars.ts'

/** What a customer hears whose balance doesn't cover the fees; empty when it does, or nothing is to be paid. */
export function missingFunds({ fees, totalAmount }: FeesEnvelop, balance: number): string {
  if (balance >= totalAmount) return ''
  const open = fees.charges.filter(({ amount }) => amount > 0).map(({ name, amount }) => `${dollars(amount)} ${name}, `)
  return open.length
    ? `Sorry! You don't have enough funds to cover the ${open.join('')} please add funds to proceed.`
    : ''
}
