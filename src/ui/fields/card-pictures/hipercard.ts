export {
  HipercardFlatRoundedIcon as Default,
  HipercardLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/hipercard'
