import add from '@material-symbols/svg-400/rounded/add.svg?raw'
import { Icon } from '#ui/controls/icon.tsx'
import style from './payment-option-tile.module.css'
import { PaymentPicture } from './payment-picture.tsx'

const titles = { cc: 'Credit or Debit Card', applePay: 'Apple Pay', paypal: 'PayPal' }

interface Props {
  option: keyof typeof titles
  disabled?: boolean
  onTap(): void
}

/** Something that a customer can begin to pay with. */
export const PaymentOptionTile = ({ option, disabled, onTap }: Props) => (
  <button type="button" className={style.tile} aria-disabled={disabled} onClick={() => disabled || onTap()}>
    <PaymentPicture of={{ chargeAccountType: option, creditCardType: null }} />
    <span>{titles[option]}</span>
    <Icon svg={add} />
  </button>
)
