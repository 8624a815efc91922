export { EloFlatRoundedIcon as Default, EloLogoBorderIcon as Ordinary } from 'react-svg-credit-card-payment-icons/elo'
