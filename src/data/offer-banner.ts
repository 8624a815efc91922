import type { DateTime } from '#core/values/index.ts'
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
    expirationDate: endsSoon ? shortDate(expirationDate) : '',
    redeemNow: isPrequalified ? 'Redeem Now' : '',
    isPrequalified,
  })
}

/** Such as 12/31/26. Written here, because the code for all kinds of dates would come with every start of the app. */
function shortDate(date: DateTime) {
  const [year, month, day] = date.toLocal().toJson().slice(2, 10).split('-')
  return `${month}/${day}/${year}`
}
