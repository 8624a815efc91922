import { services } from '#core/locator/service-locator.ts'
import { registerPayments } from '../register.ts'
import { funds } from './funds.ts'
import { tellOfDoubt } from './payment-questions.ts'

services.load(registerPayments)

/** Tells customers what became of a payment that was on its way when the app ended. */
export async function followUpPayment() {
  const charging = services.get(funds)
  const end = await charging.followUp()
  if (end?.type !== 'unknown') return
  await tellOfDoubt(end.balance)
  // Whoever hasn't seen the balance hears of it at the next start.
  if (end.balance) await charging.endFollowUp()
}
