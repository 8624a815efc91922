export {
  MastercardFlatRoundedIcon as Default,
  MastercardLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/mastercard'
