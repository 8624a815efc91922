import type { PageStack } from '#core/navigation/index.ts'
import type { OfferBanner } from '#data/models/offers.ts'

/** The customer doesn't qualify for an offer, as with a new way to pay. Answers once they have read it. */
export const showLostOffer = (navigation: PageStack, offerBanner: OfferBanner) =>
  navigation.pushNamedRoute('offerDetails', { extra: { offerBanner, subState: { type: 'notQualified' } } })
