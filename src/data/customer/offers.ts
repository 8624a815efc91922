import { type Clock, Listeners, systemClock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, BadRequestError, NotFoundError, path } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { within } from '#core/timing/index.ts'
import { list } from '#core/values/index.ts'
import { NoStoredUserError, type StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccount } from '#data/models/account.ts'
import { AdvisorListings, type Data, type Listing, ListingOffer } from '#data/models/listing.ts'
import { SessionFeeEligibility } from '#data/models/loyalty.ts'
import {
  Offer,
  OfferQualificationResponse,
  type PrequalifiedOffer,
  PrequalifiedOfferResponse,
  type SpecialOffer,
  SpecialOfferResponse,
} from '#data/models/offers.ts'
import { LastOffers } from './last-offers.ts'

type OfferForAll = PrequalifiedOffer | SpecialOffer

/** In ms. Nobody is kept from the advisors any longer by what makes them cheaper. */
const patience = 5_000

/** What makes a reading cheaper for this customer. Screens do without what can't be loaded, so nothing here fails. */
export class Offers {
  /** What pages begin with. */
  readonly last: LastOffers
  readonly #changes = new Listeners()
  /** Hears when the customer has got what an offer gives. They may have left its page before. */
  readonly listen = this.#changes.listen
  readonly #api: ApiClient
  readonly #user: StoredUser
  readonly #clock: Clock
  /** The newest question for the special offer, while its answer is on the way. */
  #asking: { readonly customerId?: number; readonly answer: Promise<OfferForAll | null> } | null = null
  /** The last answer to it. */
  #known: { readonly customerId?: number; readonly hasOffer: boolean } | null = null
  /** The same for free minutes: several lists of a page ask at once. */
  #askingAdvisors: { readonly customerId: number; readonly answer: Promise<readonly Offer[]> } | null = null

  constructor(api: ApiClient, user: StoredUser, store: SecuredStore, clock = systemClock) {
    this.#api = api
    this.#user = user
    this.#clock = clock
    this.last = new LastOffers(store, user, clock)
  }

  /** The one offer that counts with every advisor who takes part in offers. Shares an answer that is on its way. */
  async fetchSpecialOffer(): Promise<OfferForAll | null> {
    const customer = await this.#customer()
    const asking = this.#asking
    const isTheirs = asking && asking.customerId === customer?.id
    const answer = isTheirs ? asking.answer : this.#askFor(customer)
    return this.#inTime(
      answer.catch(() => null),
      null,
    )
  }

  /** Whether there was one for this customer by the last answer; undefined where there was none. */
  hadSpecialOffer(customer: UserAccount | null): boolean | undefined {
    return this.#known?.customerId === customer?.id ? this.#known?.hasOffer : undefined
  }

  /** The same for banners. A special offer that the customer has used, or can't use, is none. */
  async fetchRedeemableSpecialOffer(): Promise<OfferForAll | null> {
    // Asked anew each time: the customer may have used it a moment ago.
    const customer = await this.#customer()
    try {
      const offer = await this.#askFor(customer)
      const canUse = !customer || !offer || offer.isPrequalified || offer.isOfferAssociatedAndNotRewarded
      await this.last.keep(customer?.id ?? null, { offer: canUse ? offer : null })
    } catch {
      // What was known still counts.
    }
    return this.last.offer
  }

  /** Whether the customer talks without the session's fee. Nobody knows it of a visitor. */
  async fetchSessionFeeEligibility(): Promise<SessionFeeEligibility | null> {
    try {
      const id = await this.#user.getStoredUserId()
      const eligibility = await this.#api.get(path`users/${id}/session-fee-eligibility`, SessionFeeEligibility)
      await this.last.keep(id, { sessionFee: eligibility })
    } catch (error) {
      // Where it couldn't be asked, what was known still counts.
      if (error instanceof NoStoredUserError) await this.last.keep(null, { sessionFee: null })
    }
    return this.last.sessionFee
  }

  #customer(): Promise<UserAccount | null> {
    return this.#user.getStoredUser().catch(() => null)
  }

  #askFor(customer: UserAccount | null): Promise<OfferForAll | null> {
    const answer = customer ? this.#offerFor(customer) : this.#api.post('special-offers', {}, SpecialOfferResponse)
    const asking = { customerId: customer?.id, answer }
    this.#asking = asking
    const forget = () => {
      if (this.#asking === asking) this.#asking = null
    }
    const keep = (offer: OfferForAll | null) => {
      // Unless a newer question was answered before.
      if (this.#asking) this.#known = { customerId: customer?.id, hasOffer: !!offer }
      forget()
    }
    answer.then(keep, forget)
    return answer
  }

  async #offerFor({ id }: UserAccount): Promise<OfferForAll | null> {
    try {
      const offers = await this.#api.get(path`users/${id}/prequalified-offers`, PrequalifiedOfferResponse)
      return offers?.[0] ?? null
    } catch (error) {
      if (!(error instanceof NotFoundError)) throw error
      return this.#api.get('special-offers', SpecialOfferResponse, { query: { userId: id } })
    }
  }

  /**
   * The same listings, where advisors who give this customer free minutes say so. It asks for these meanwhile. Whether they
   * take part in offers stays as it is: what the customer pays for minutes on offer must count with them.
   */
  async loadActiveAdvisorOffers(loading: Promise<AdvisorListings>): Promise<AdvisorListings> {
    const [found, offers] = await Promise.all([loading, this.#findAdvisorOffers()])
    if (offers.length === 0) return found
    const listings = found.listings?.map((listing) => {
      const offer = giftOf(listing.id, offers)
      return offer ? listing.with({ offer }) : listing
    })
    return found.with({ listings: listings ?? null })
  }

  /** The same for a profile: it is also opened from where no list has told of the minutes. */
  async loadWithFreeMinutes(loading: Promise<Data>): Promise<Data> {
    const [profile, offers] = await Promise.all([loading, this.#findAdvisorOffers()])
    const offer = giftOf(profile.listingId, offers)
    return offer ? profile.with({ offer }) : profile
  }

  /** The same for a single listing. */
  async addFreeMinutes(listing: Listing): Promise<Listing> {
    const only = new AdvisorListings({ listings: [listing] })
    const { listings } = await this.loadActiveAdvisorOffers(Promise.resolve(only))
    return listings?.[0] ?? listing
  }

  #findAdvisorOffers() {
    return this.#inTime(
      this.#shareAdvisorOffers().catch(() => []),
      [],
    )
  }

  async #shareAdvisorOffers(): Promise<readonly Offer[]> {
    const customerId = await this.#user.getStoredUserId()
    if (this.#askingAdvisors?.customerId === customerId) return this.#askingAdvisors.answer
    const asking = { customerId, answer: this.fetchActiveAdvisorOffers() }
    this.#askingAdvisors = asking
    try {
      return await asking.answer
    } finally {
      if (this.#askingAdvisors === asking) this.#askingAdvisors = null
    }
  }

  async #inTime<T>(answer: Promise<T>, otherwise: T): Promise<T> {
    return (await within(patience, answer, this.#clock)) ?? otherwise
  }

  /** Free minutes that advisors give to this customer. Unlike the rest it fails: a list of nothing else must say so. */
  async fetchActiveAdvisorOffers(): Promise<readonly Offer[]> {
    const id = await this.#user.getStoredUserId()
    return this.#api.get(path`users/${id}/offers/advisor`, list(Offer), { query: { status: 'active' } })
  }

  /** Ties an offer to the customer's next payment. False: the customer doesn't qualify for it. */
  async attachOffer(offerId: number): Promise<boolean> {
    const id = await this.#user.getStoredUserId()
    try {
      await this.#api.post(path`users/${id}/associated-offers/${offerId}`)
      return true
    } catch (error) {
      if (error instanceof BadRequestError) return false
      throw error
    }
  }

  /** Whether the customer could still get it. */
  async isQualifiedFor(offerId: number): Promise<boolean> {
    const id = await this.#user.getStoredUserId()
    const address = path`users/${id}/offer-qualification/${offerId}`
    const { qualificationResult } = await this.#api.get(address, OfferQualificationResponse)
    return qualificationResult !== 'NotQualified'
  }

  /** The customer has got what it gives: from now on no banner asks for it, also where the network is gone. */
  async forget(offerId: number) {
    const customer = await this.#customer()
    if (customer && this.last.offer?.id === offerId) await this.last.keep(customer.id, { offer: null })
    this.#changes.tell()
  }

  /** The line about an offer on an advisor's profile. */
  async offerTitleForListing({ offer: own, advisor }: Data): Promise<string> {
    if (own?.shortDescription) return own.shortDescription
    if (!advisor?.optedIntoOffers) return ''
    const offer = await this.fetchSpecialOffer()
    return titleOf(offer, await this.#user.hasStoredUser())
  }

  /** The same by what was found last: profiles begin with it. */
  lastOfferTitleForListing({ offer: own, advisor }: Listing): string {
    return own?.shortDescription || (advisor?.optedIntoOffers ? titleOf(this.last.offer, !!this.#user.state) : '')
  }
}

function titleOf(offer: OfferForAll | null, isCustomer: boolean) {
  const counts = !isCustomer || (offer?.isPrequalified === false && offer.isOfferAssociatedAndNotRewarded)
  return (counts && offer?.tinyDescription) || ''
}

/** The free minutes that an advisor gives to this customer. */
function giftOf(listingId: number, offers: readonly Offer[]) {
  const gift = offers.findLast(({ advisor, freeMinutes }) => advisor?.id === listingId && freeMinutes)
  return gift && new ListingOffer({ shortDescription: `First ${gift.freeMinutes} mins free` })
}

export const offers = new Token<Offers>('Offers')
