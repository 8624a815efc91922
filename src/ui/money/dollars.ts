export const dollars = (amount: number) => `$${amount.toFixed(2)}`
