import { usePage } from '#core/navigation/index.ts'
import { CheckoutView } from '#ui/web/checkout-view.tsx'

/** Stands below PayPal's own page. Closes with the token that the customer has approved. */
export default function PayPalPageScreen() {
  const page = usePage('addPayPalAccount')
  return <CheckoutView {...page.extra} onEnd={(token) => page.pop(token)} />
}
