import { analytics } from '#core/analytics/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useNavigation } from '#core/navigation/index.ts'
import { isWallet } from '#data/customer/payment-methods.ts'
import { PaymentMethod } from '#data/models/payment-methods.ts'
import { Button } from '#ui/controls/button.tsx'
import { PaymentMethodLabel } from './payment-method-label.tsx'
import style from './selected-payment-method-row.module.css'

interface Props {
  /** Null for a customer who has none yet. */
  method: PaymentMethod | null
  /** See `PaymentMethodLabel`. */
  expiration?: string | null
  /** The screen that the row stands on, for reports. */
  source: string
  /** Calls can't be paid with the phone's wallet. */
  includeWallet?: boolean
  disabled?: boolean
  /** Isn't called when the customer leaves the choice as it was. */
  onChosen(method: PaymentMethod): void
}

/** What pays, and the way to another choice. */
export function SelectedPaymentMethodRow({ method, expiration, disabled, ...choice }: Props) {
  const choose = usePaymentMethodChoice(method, choice)
  return (
    <div className={style.row}>
      {method ? <PaymentMethodLabel method={method} expiration={expiration} /> : <span>No payment method yet</span>}
      <Button kind="text" disabled={disabled} onClick={() => void choose()}>
        {method ? 'Change' : 'Add'}
      </Button>
    </div>
  )
}

/** Opens the customer's payment methods to choose from. */
export function usePaymentMethodChoice(
  method: PaymentMethod | null,
  { source, includeWallet, onChosen }: Pick<Props, 'source' | 'includeWallet' | 'onChosen'>,
) {
  const navigation = useNavigation()
  return async () => {
    const reports = services.get(analytics)
    if (isWallet(method)) reports.trackEvent('Payment Method Clicked', { payment_type: 'apple_pay', platform: 'ios' })
    if (source) reports.trackEvent('Add Payment Page Viewed', { screen: source })
    const extra = { mode: 'select', source, includeWallet, preselected: method ?? undefined } as const
    const chosen = await navigation.pushNamedRoute('paymentMethod', { extra })
    if (chosen instanceof PaymentMethod) onChosen(chosen)
  }
}
