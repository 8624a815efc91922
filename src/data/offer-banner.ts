import { formatDateTime } from '#core/values/format-date-time.ts'
import { OfferBanner, type PrequalifiedOffer, RewardOffer, type SpecialOffer } from './models/offers.ts'

const day = 24 * 60 * 60 * 1000

/** An offer as banners show it. Only its last week is worth a word. */
export function offerBannerFromOffer(offer: PrequalifiedOffer | SpecialOffer, now = Date.now()): OfferBanner {
  const { tinyDescription, terms, expirationDate, isPrequalified } = offer
  const days = Math.trunc((expirationDate.toDate().getTime() - now) / day)
  const endsSoon = days <= 7
  return new OfferBanner({
    offer: new RewardOffer(offer),
    title: tinyDescription,
    details: terms,
    expirationDetails: endsSoon ? (days < 1 ? 'Ends today' : `${days} days left`) : '',
    expirationDate: endsSoon ? formatDateTime(expirationDate.toLocal(), 'MM/dd/yy') : '',
    redeemNow: isPrequalified ? 'Redeem Now' : '',
    isPrequalified,
  })
}
