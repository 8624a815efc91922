import { services } from '#core/locator/service-locator.ts'
import { showAppSnackBar } from '#ui/notices/index.ts'
import { registerPayments } from '../register.ts'
import { funds } from './funds.ts'
import { tellOfDoubt } from './payment-questions.ts'

services.load(registerPayments)

/** Tells customers what became of a payment that was on its way when the app ended. */
export async function followUpPayment() {
  const charging = services.get(funds)
  const outcome = await charging.followUp()
  if (outcome === 'paid') showAppSnackBar('Your payment has arrived.')
  if (outcome === 'unknown') void tellOfDoubt(charging.receipt.balance)
}
