import { type Clock, latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import type { Offers } from '../listings/offers.ts'

export interface OfferBannerState {
  readonly offerBanner: OfferBanner | null
}

/** Finds the one offer that the customer can use now. Screens send `load` again when it may have been used. */
export class OfferBannerController extends ScreenController<{ type: 'load' }, OfferBannerState> {
  constructor(offers: Offers, clock?: Clock) {
    const show = (offer: typeof offers.redeemableOffer) => ({
      offerBanner: offer && offerBannerFromOffer(offer, clock?.now()),
    })
    super(show(offers.redeemableOffer), clock)
    this.handle({
      load: latest(async (_, emit) => emit(show(await offers.fetchRedeemableSpecialOffer()))),
    })
    this.add({ type: 'load' })
  }
}

export const offerBannerController = new Token<OfferBannerController>('OfferBannerController')
