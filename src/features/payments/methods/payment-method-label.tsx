import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { printedExpiration } from '../cards/expiration.ts'
import style from './payment-method-label.module.css'
import { PaymentPicture } from './payment-picture.tsx'

interface Props {
  method: PaymentMethod
  /** When the card runs out, such as "0527", where that is known. */
  expiration?: string | null
}

/** Tells a card, an account or the wallet from the customer's others. */
export const PaymentMethodLabel = ({ method, expiration }: Props) => (
  <span className={style.label}>
    <PaymentPicture of={method} />
    <span className={style.text}>
      <span className={style.title}>{titleOf(method)}</span>
      {method.email && <span className={style.more}>{method.email}</span>}
      {(expiration || method.expiredCard) && (
        <span className={method.expiredCard ? style.expired : style.more}>
          {[method.expiredCard && 'Expired', expiration && printedExpiration(expiration)].filter(Boolean).join(' ')}
        </span>
      )}
    </span>
  </span>
)

function titleOf({ chargeAccountType, last4Digits }: PaymentMethod) {
  if (chargeAccountType === 'applePay') return 'Apple Pay'
  if (chargeAccountType === 'other') return 'Other'
  return chargeAccountType === 'paypal' ? 'PayPal' : `•••• ${last4Digits ?? ''}`
}
