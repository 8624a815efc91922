import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import { type Checkout, checkoutEnd } from './addresses.ts'
import { VisitView } from './visit-view.tsx'
import style from './web-page-view.module.css'

interface Props extends Checkout {
  /** The checkout is over: with its token once the customer has approved. */
  onEnd(token?: string): void
}

/** Leads to PayPal's pages, where a customer approves that the app may charge them. */
export const CheckoutView = ({ onEnd, ...checkout }: Props) => (
  <div className={style.view}>
    <AppTopBar title="Add PayPal account" onBack={() => onEnd()} />
    <VisitView
      url={checkout.url}
      action="Continue to PayPal"
      isEnd={(address) => !!checkoutEnd(address, checkout)}
      onEnd={(address) => onEnd(address ? checkoutEnd(address, checkout)?.token : undefined)}
    />
  </div>
)
