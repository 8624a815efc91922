import { type Clock, latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { within } from '#core/timing/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'

interface OfferBannerState {
  readonly offerBanner: OfferBanner | null
}

type OfferBannerEvent =
  | { type: 'load' }
  /** What stands below the banner's place can be tapped now, or no longer. */
  | { type: 'contentShown' }
  | { type: 'contentHidden' }

/** In ms. Who has just come back to a page isn't tapping on it yet. */
const patience = 300

/** Finds the one offer that the customer can use now. One that is found too late waits for the next time. */
export class OfferBannerController extends ScreenController<OfferBannerEvent, OfferBannerState> {
  #isContentShown = false

  constructor(offers: Offers, clock: Clock) {
    const found = () => {
      const { offer } = offers.last
      return { offerBanner: offer && offerBannerFromOffer(offer, clock.now()) }
    }
    super(found())
    this.handle({
      load: latest(async (_, emit) => {
        await offers.last.recall()
        emit(found())
        const answer = offers.fetchRedeemableSpecialOffer()
        const isInTime = (await within(patience, answer, clock)) !== undefined
        await answer
        if (isInTime || !this.#isContentShown || this.state.offerBanner) emit(found())
      }),
      contentShown: (_, emit) => {
        this.#isContentShown = true
        // The page may have heard of it before this controller.
        emit(found())
      },
      contentHidden: () => {
        this.#isContentShown = false
      },
    })
    this.lifetime.onClose(offers.listen(() => this.add({ type: 'load' })))
  }
}

export const offerBannerController = new Token<OfferBannerController>('OfferBannerController')
