import type { PageStack } from '#core/navigation/index.ts'
import type { OfferBanner } from '#data/models/offers.ts'

/** A new way to pay has cost the customer an offer. Answers once they have read it. */
export const showLostOffer = (navigation: PageStack, offerBanner: OfferBanner) =>
  navigation.pushNamedRoute('offerDetails', { extra: { offerBanner, subState: { type: 'notQualified' } } })
