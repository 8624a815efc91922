export {
  DiscoverFlatRoundedIcon as Default,
  DiscoverLogoBorderIcon as Ordinary,
} from 'react-svg-credit-card-payment-icons/discover'
