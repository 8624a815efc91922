import { int, optional, real, record, withDefault } from '#core/values/index.ts'
import type { Balance } from '#data/models/funds.ts'
import { Payment } from './payment.ts'

/** A payment that the marketplace hasn't answered for. The device remembers it: a phone may end the app at any moment. */
export class OpenCharge extends record('OpenCharge', {
  userId: int,
  payment: Payment,
  /** What the balance has to reach for the money to have arrived, where that is known. */
  goal: optional(real),
  /** In ms: until then it may still be on its way. */
  until: withDefault(int, 0),
}) {
  /** Sums of cents aren't exact. */
  hasArrived(balance?: Balance | null) {
    return this.goal !== null && balance?.monetary != null && balance.monetary > this.goal - 0.005
  }
}
