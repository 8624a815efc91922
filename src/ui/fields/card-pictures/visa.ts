export {
  VisaFlatRoundedIcon as Default,
  VisaLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/visa'
