export {
  DinersClubFlatRoundedIcon as Default,
  DinersClubLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/dinersclub'
