import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { list, text } from '#core/values/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { RewardOffer } from '#data/models/offers.ts'

type OnOffer = Pick<RewardOffer, 'id' | 'expirationDate'>

const keys = list(text)
/** What one customer waits for isn't the next one's. */
const numberOf = (userId: number, { id }: OnOffer) => `${userId}/${id}/`
/** An offer may come again under its number: then it ends at another time. */
const keyOf = (userId: number, offer: OnOffer) => numberOf(userId, offer) + offer.expirationDate.toJson()

/**
 * Offers that wait for the customer's payment, also after a refused card and another start of the app. The marketplace
 * refuses to be asked for one again.
 */
export class AttachedOffers {
  /** The customer doesn't qualify for them, and pays without. The marketplace may go on naming them. */
  readonly #refused = new Set<string>()

  constructor(
    private readonly offers: Pick<Offers, 'attachOffer' | 'isQualifiedFor'>,
    private readonly store: SecuredStore,
  ) {}

  /** False: the customer doesn't qualify for it. */
  async attach(userId: number, offer: OnOffer): Promise<boolean> {
    const [key, number] = [keyOf(userId, offer), numberOf(userId, offer)]
    const known = (await this.store.read('attached_offers', keys)) ?? []
    if (known.includes(key)) return true
    // It may be waiting already: asked for without an answer, or found with another end.
    const mayWait = known.some((other) => other.startsWith(number))
    if (!mayWait) await this.#change((attached) => [...attached, number])
    if (!(await this.offers.attachOffer(offer.id)) && !(mayWait && (await this.offers.isQualifiedFor(offer.id)))) {
      this.#refused.add(key)
      await this.forget(userId, offer)
      return false
    }
    await this.#change((attached) => [...attached, key])
    return true
  }

  /** Whether a payment with it has come to nothing since the app was started. */
  isRefused(userId: number, offer: OnOffer) {
    return this.#refused.has(keyOf(userId, offer))
  }

  /** It has been paid out, or never will be. */
  forget(userId: number, offer: OnOffer): Promise<void> {
    return this.#change((attached) => attached.filter((key) => !key.startsWith(numberOf(userId, offer))))
  }

  /** A device that can't remember it changes nothing about the payment. */
  async #change(edit: (attached: readonly string[]) => readonly string[]) {
    try {
      await this.store.update('attached_offers', (attached: readonly string[] | null) => edit(attached ?? []), keys)
    } catch (error) {
      raiseLater(error)
    }
  }
}

export const attachedOffers = new Token<AttachedOffers>('AttachedOffers')
