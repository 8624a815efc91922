import apple from '@tabler/icons/filled/brand-apple.svg?raw'
import { CreditCardType, creditCardTypeNamed } from '#data/models/cards.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { CardPicture } from '#ui/fields/card-picture.tsx'
import style from './payment-picture.module.css'

interface Props {
  /** A stored method, or the kind of one that can be added. */
  of: Pick<PaymentMethod, 'chargeAccountType' | 'creditCardType'> & { readonly isPrimary?: boolean }
}

/** The mark of what is paid with. The customer's default is shown in full colour. */
export function PaymentPicture({ of: { chargeAccountType, creditCardType, isPrimary } }: Props) {
  if (chargeAccountType === 'applePay')
    return (
      <span className={style.wallet} aria-hidden>
        <Icon svg={apple} size={12} />
        Pay
      </span>
    )
  if (chargeAccountType === 'paypal') return <CardPicture brand="payPal" isDefault={isPrimary} />
  const brand = creditCardTypeNamed(creditCardType)
  const picture = <CardPicture brand={brand} isDefault={isPrimary} />
  // Beside a stored card's stand only its last digits.
  const { label } = CreditCardType.of(brand)
  return label ? (
    <span role="img" aria-label={label}>
      {picture}
    </span>
  ) : (
    picture
  )
}
