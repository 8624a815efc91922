/** What is owed has a sign; what comes to nothing has none. */
export function dollars(amount: number) {
  const text = `$${Math.abs(amount).toFixed(2)}`
  return amount < 0 && text !== '$0.00' ? `-${text}` : text
}
