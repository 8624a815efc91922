export {
  GenericFlatRoundedIcon as Default,
  GenericMonoOutlineIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/generic'
