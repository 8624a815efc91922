import dollar from '#assets/pictures/offers/dollar.svg'
import { useNavigation } from '#core/navigation/index.ts'
import { OfferBanner } from '#data/models/offers.ts'
import style from './offer-tile.module.css'

/** The offer that a payment redeems, and the way to its terms. */
export function OfferTile({ offer }: { offer: OfferBanner }) {
  const navigation = useNavigation()
  // This page redeems it: its terms lead back here, and not to another payment.
  const offerBanner = new OfferBanner({ ...offer, isPrequalified: false })
  const extra = { offerBanner, subState: { type: 'shown', returnsBack: true } } as const
  return (
    <button
      type="button"
      className={style.tile}
      onClick={() => void navigation.pushNamedRoute('offerDetails', { extra })}
    >
      <img src={dollar} alt="" width={40} height={40} />
      <span className={style.text}>
        <span className={style.title}>{offer.title}</span>
        <span className={style.link}>Offer Details</span>
      </span>
    </button>
  )
}
