import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type OfferType, UserOfferResults } from '#data/models/offers.ts'

/** What a page of them holds. */
export const offersPerPage = 20

/** The offers that were made to the signed-in customer. */
export class UserOffers {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** Pages count from 1. */
  async fetchUserOffers(type: OfferType, pageNumber: number): Promise<UserOfferResults> {
    const id = await this.user.getStoredUserId()
    const query = { type, pageNumber, limit: offersPerPage }
    return this.api.get(path`users/${id}/offers`, UserOfferResults, { query })
  }

  /** Whether the customer has got a certain offer, of late. */
  async isRedeemed(offerId: number): Promise<boolean> {
    const { offers } = await this.fetchUserOffers('past', 1)
    return !!offers?.some((offer) => offer.offerId === offerId && offer.redeemedDate)
  }
}

export const userOffers = new Token<UserOffers>('UserOffers')
