import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path, RefusedError } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import type { DateTime } from '#core/values/index.ts'
import { fromCalifornia } from '#data/california.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { RewardOffer } from '#data/models/offers.ts'
import { type OfferType, type UserOffer, UserOfferResults } from '#data/models/user-offers.ts'

/** What a page of them holds. */
export const offersPerPage = 20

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
  redeem({ id, expirationDate }: Pick<RewardOffer, 'id' | 'expirationDate'>): Promise<unknown> {
    const end = minuteOf(expirationDate)
    return this.#redemptions.make(id, {
      send: async () => {
        if (await this.offers.attachOffer(id)) return
        // The app may have ended while it was granted. One that comes again under its number ends at another time.
        const isGranted = (await this.fetchRedemptions(id)).some(({ endDate }) => minuteOf(endDate) === end)
        if (!isGranted) throw new RefusedError()
      },
      find: () => this.fetchRedemptions(id),
    })
  }

  /**
   * For an offer that comes with a payment which nobody could confirm. `before` is when the customer had got it till then. Soon
   * it can be paid for anew: `Funds` looks for the last payment before it takes another.
   */
  awaitPayment(offerId: number, before: readonly UserOffer[]): Promise<unknown> {
    return this.#redemptions.resume(offerId, before, () => this.fetchRedemptions(offerId))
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

/** Not every answer tells seconds, and some have a zone. */
const minuteOf = (date: DateTime) => Math.trunc(fromCalifornia(date).getTime() / 60_000)

export const userOffers = new Token<UserOffers>('UserOffers')
