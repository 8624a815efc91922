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
    super({ offerBanner: null }, clock)
    this.handle({
      load: latest(async (_, emit) => {
        const offer = await offers.fetchRedeemableSpecialOffer()
        emit({ offerBanner: offer && offerBannerFromOffer(offer, this.lifetime.clock.now()) })
      }),
    })
    this.add({ type: 'load' })
  }
}

export const offerBannerController = new Token<OfferBannerController>('OfferBannerController')
