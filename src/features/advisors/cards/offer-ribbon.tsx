import style from './offer-ribbon.module.css'

/** A line about an offer, on a ribbon that ends in a notch. */
export const OfferRibbon = ({ text }: { text: string }) => (
  <span className={style.ribbon}>
    <span>{text}</span>
  </span>
)
