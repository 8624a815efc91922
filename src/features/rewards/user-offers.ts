import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, Once, path, RefusedError } from '#core/network/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { type OfferType, type UserOffer, UserOfferResults } from '#data/models/user-offers.ts'

/** What a page of them holds. */
export const offersPerPage = 20

/** In ms. A payment that hasn't arrived by then never will. */
const longestPayment = 10 * 60_000

/** The offers that were made to the signed-in customer. */
export class UserOffers {
  /** By the offers' numbers. */
  readonly #redemptions: Once<unknown>

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly offers: Pick<Offers, 'attachOffer'>,
    clock: Clock,
  ) {
    this.#redemptions = new Once(clock)
  }

  /** For an offer that costs nothing. Fails with a `RefusedError` where the customer doesn't qualify for it. */
  redeem(offerId: number): Promise<unknown> {
    return this.#redemptions.make(offerId, {
      send: async () => {
        if (!(await this.offers.attachOffer(offerId))) throw new RefusedError()
      },
      find: () => this.fetchRedemptions(offerId),
    })
  }

  /** For an offer that comes with a payment which nobody could confirm. `before` is when the customer had got it till then. */
  awaitPayment(offerId: number, before: readonly UserOffer[]): Promise<unknown> {
    return this.#redemptions.resume(offerId, before, () => this.fetchRedemptions(offerId), longestPayment)
  }

  /** What has become of the last try to get an offer, where that wasn't known yet. */
  followRedemption(offerId: number): Promise<unknown> | undefined {
    return this.#redemptions.follow(offerId)
  }

  /** Pages count from 1. */
  async fetchUserOffers(type: OfferType, pageNumber: number): Promise<UserOfferResults> {
    const id = await this.user.getStoredUserId()
    const query = { type, pageNumber, limit: offersPerPage }
    return this.api.get(path`users/${id}/offers`, UserOfferResults, { query })
  }

  /** When the customer has got an offer, of late: it may come again under its number. */
  async fetchRedemptions(offerId: number): Promise<readonly UserOffer[]> {
    const { offers } = await this.fetchUserOffers('past', 1)
    return offers?.filter((offer) => offer.offerId === offerId && offer.redeemedDate) ?? []
  }
}

export const userOffers = new Token<UserOffers>('UserOffers')
