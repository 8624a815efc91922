import type { Conversions } from '#core/analytics/index.ts'
import { type Clock, Listeners } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, NotFoundError, path } from '#core/network/index.ts'
import { Once } from '#core/network/once.ts'
import { within } from '#core/timing/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { type PaymentMethod, PaymentMethodDTO, PrimaryCardRequest } from '#data/models/payment-methods.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'

interface Services {
  readonly api: ApiClient
  readonly user: Pick<StoredUser, 'getStoredUserId'>
  readonly methods: Pick<PaymentMethods, 'fetchPaymentMethods'>
  readonly offers: Pick<Offers, 'fetchRedeemableSpecialOffer' | 'isQualifiedFor'>
  readonly conversions: Conversions
  readonly clock: Clock
}

/** In ms. A chat may be waiting for its customer to pay with what is stored now. */
const patience = 5_000

/** Changes what the customer can pay with. */
export class MethodChanges {
  readonly #once: Once<unknown>
  readonly #changes = new Listeners()
  /** Hears when the marketplace has booked a change. Whoever has made it may have left the page by then. */
  readonly listen = this.#changes.listen

  constructor(private readonly services: Services) {
    this.#once = new Once(services.clock)
  }

  async makeDefault(id: number) {
    const userId = await this.services.user.getStoredUserId()
    const body = PrimaryCardRequest.write(new PaymentMethodDTO({ id }))
    await this.services.api.put(path`users/${userId}/payment-methods/${id}`, body, null, { isRepeatable: true })
    this.tellChange()
  }

  /** One that is gone already counts: the answer to an earlier try may have got lost. */
  async remove(id: number) {
    const userId = await this.services.user.getStoredUserId()
    try {
      await this.services.api.delete(path`users/${userId}/payment-methods/${id}`, null, { isRepeatable: true })
    } catch (error) {
      if (!(error instanceof NotFoundError)) throw error
    }
    this.tellChange()
  }

  /**
   * Stores a new method: "paypal", or a card by its last digits. Answers with the offer that the customer has lost by it, if
   * there is one.
   */
  async add(name: string, store: () => Promise<unknown>): Promise<OfferBanner | null> {
    const { clock, conversions, methods } = this.services
    const isIt = ({ chargeAccountType, last4Digits }: PaymentMethod) => [chargeAccountType, last4Digits].includes(name)
    await this.#once.make(name, {
      send: store,
      find: async () => (await methods.fetchPaymentMethods()).filter(isIt),
    })
    this.tellChange()
    const lostOffer = await within(patience, this.#findLostOffer(), clock)
    // Only whoever hears of it loses it.
    if (lostOffer) await within(patience, this.#takeAway(lostOffer), clock)
    conversions.logAnalyticsEvent('c_payment_method_added')
    return lostOffer ?? null
  }

  tellChange() {
    this.#changes.tell()
  }

  /** Some offers aren't for customers with this way to pay. What can't be found out is no news. */
  async #findLostOffer(): Promise<OfferBanner | null> {
    const { offers } = this.services
    try {
      const offer = await offers.fetchRedeemableSpecialOffer()
      return offer && !(await offers.isQualifiedFor(offer.id)) ? offerBannerFromOffer(offer) : null
    } catch {
      return null
    }
  }

  async #takeAway({ offer }: OfferBanner) {
    const { api, user } = this.services
    try {
      await api.delete(path`users/${await user.getStoredUserId()}/offers/${offer.id}`)
    } catch {}
  }
}

export const methodChanges = new Token<MethodChanges>('MethodChanges')
