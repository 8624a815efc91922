import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type OfferType, UserOfferResults } from '#data/models/user-offers.ts'

/** What a page of them holds. */
export const offersPerPage = 20

/** In ms. A payment that hasn't arrived by then never will. */
const longestPayment = 10 * 60_000

/** The offers that were made to the signed-in customer. */
export class UserOffers {
  /** Offers whose payments nobody could confirm, and since when. */
  readonly #awaited = new Map<number, number>()

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly clock: Clock,
  ) {}

  /** A payment for this offer may still arrive: for a while nobody should be asked for another one. */
  awaitPayment(offerId: number) {
    this.#awaited.set(offerId, this.clock.now())
  }

  isPaymentAwaited(offerId: number): boolean {
    return this.clock.now() - (this.#awaited.get(offerId) ?? Number.NEGATIVE_INFINITY) < longestPayment
  }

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
