import type { UserAccount } from '#data/models/account.ts'

/** In dollars. */
const leastPayment = 10

/** The least that a customer can add. Whoever has never paid may begin with any amount, such as a minute's price. */
export const leastPaymentOf = (user: UserAccount | null, first = 0) =>
  (user?.hasAddedFundsInPast ?? !!user?.firstBilledMinuteDate) ? Math.max(leastPayment, first) : first
