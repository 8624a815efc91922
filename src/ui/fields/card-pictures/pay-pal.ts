export {
  PayPalFlatRoundedIcon as Default,
  PayPalLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/paypal'
