import { validateExpiration } from '#ui/fields/card-rules.ts'

/** As cards are stored, "0527", written as they are printed. */
export const printedExpiration = (expiration: string) => expiration.replace(/^(..)/, '$1/')

/** By the same rule as in the forms: a card counts as expired from the first day of its last month. */
export const isExpired = (expiration: string, now: number) =>
  validateExpiration(printedExpiration(expiration), new Date(now)) !== null
