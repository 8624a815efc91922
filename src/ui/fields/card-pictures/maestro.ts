export {
  MaestroFlatRoundedIcon as Default,
  MaestroLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/maestro'
