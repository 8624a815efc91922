import { services } from '#core/locator/service-locator.ts'
import { registerPayments } from '../register.ts'
import { funds } from './funds.ts'
import { tellArrival, tellOfDoubt } from './payment-questions.ts'

services.load(registerPayments)

/** Tells customers what became of a payment that was on its way when the app ended. */
export async function followUpPayment() {
  const charging = services.get(funds)
  const outcome = await charging.followUp()
  const { balance, payment } = charging.receipt
  if (outcome === 'paid' && payment) tellArrival(payment)
  if (outcome === 'unknown') void tellOfDoubt(balance)
}
