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
  /** Of offers that cost nothing, by their numbers. */
  readonly redemptions: Once<unknown>
  /** Offers whose payments nobody could confirm: since when, and how often the customer had got them before. */
  readonly #awaited = new Map<number, { readonly since: number; readonly before: number }>()

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly offers: Pick<Offers, 'attachOffer'>,
    private readonly clock: Clock,
  ) {
    this.redemptions = new Once(clock)
  }

  /** Fails with a `RefusedError` where the customer doesn't qualify for it. */
  redeem(offerId: number): Promise<unknown> {
    return this.redemptions.make(offerId, {
      send: async () => {
        if (!(await this.offers.attachOffer(offerId))) throw new RefusedError()
      },
      find: () => this.fetchRedemptions(offerId),
    })
  }

  /** A payment for this offer may still arrive: for a while nobody should be asked for another one. */
  awaitPayment(offerId: number, before: number) {
    this.#awaited.set(offerId, { since: this.clock.now(), before })
  }

  isPaymentAwaited(offerId: number): boolean {
    return this.clock.now() - (this.#awaited.get(offerId)?.since ?? Number.NEGATIVE_INFINITY) < longestPayment
  }

  async hasPaymentArrived(offerId: number): Promise<boolean> {
    return (await this.fetchRedemptions(offerId)).length > (this.#awaited.get(offerId)?.before ?? 0)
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
