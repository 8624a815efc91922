export {
  AmericanExpressFlatRoundedIcon as Default,
  AmericanExpressLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/americanexpress'
