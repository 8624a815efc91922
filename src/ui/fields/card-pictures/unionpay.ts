export {
  UnionPayFlatRoundedIcon as Default,
  UnionPayLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/unionpay'
