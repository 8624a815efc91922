export const dollars = (amount: number) => `$${amount.toFixed(2)}`

/** The same with its sign, as accounts show it: what comes to nothing has none. */
export function signedDollars(amount: number) {
  const text = dollars(Math.abs(amount))
  return amount < 0 && text !== dollars(0) ? `-${text}` : text
}
