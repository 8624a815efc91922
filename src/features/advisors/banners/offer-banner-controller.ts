import { latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'

export interface OfferBannerState {
  readonly offerBanner: OfferBanner | null
}

/** Finds the one offer that the customer can use now. */
export class OfferBannerController extends ScreenController<{ type: 'load' }, OfferBannerState> {
  constructor(offers: Offers) {
    const found = () => ({ offerBanner: offers.last.offer && offerBannerFromOffer(offers.last.offer) })
    super(found())
    this.handle({
      load: latest(async (_, emit) => {
        await offers.last.recall()
        emit(found())
        await offers.fetchRedeemableSpecialOffer()
        emit(found())
      }),
    })
    this.add({ type: 'load' })
  }
}

export const offerBannerController = new Token<OfferBannerController>('OfferBannerController')
