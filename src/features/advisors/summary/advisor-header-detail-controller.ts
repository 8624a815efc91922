import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { Data, Listing } from '#data/models/listing.ts'
import type { Listings } from '../listings/listings.ts'

export interface AdvisorHeaderDetailState {
  readonly isLoading: boolean
  /** Null while it loads, and where it couldn't be loaded. */
  readonly advisorData: Data | null
  readonly offerTitle: string
}

/** Finds out what a listing doesn't tell about its advisor. */
export class AdvisorHeaderDetailController extends ScreenController<{ type: 'opened' }, AdvisorHeaderDetailState> {
  constructor(listings: Listings, offers: Offers, listing: Listing) {
    super({ isLoading: true, advisorData: null, offerTitle: '' })
    const ownOffer = listing.offer?.shortDescription ?? null
    this.handle({
      opened: async (_, emit) => {
        try {
          const advisorData = await offers.loadWithFreeMinutes(listings.fetchAdvisorProfile(listing.id))
          const offerTitle = ownOffer ?? (await offers.offerTitleForListing(advisorData))
          emit({ isLoading: false, advisorData, offerTitle })
        } catch (error) {
          reportFault(error)
          emit({ isLoading: false, advisorData: null, offerTitle: ownOffer ?? '' })
        }
      },
    })
  }
}

export const advisorHeaderDetailController = new Token<AdvisorHeaderDetailController, [listing: Listing]>(
  'AdvisorHeaderDetailController',
)
