export { JCBFlatRoundedIcon as Default, JCBLogoBorderIcon as Ordinary } from 'react-svg-credit-card-payment-icons/jcb'
