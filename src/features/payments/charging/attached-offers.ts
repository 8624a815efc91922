import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { list, text } from '#core/values/index.ts'
import type { Offers } from '#data/customer/offers.ts'

/** Offers by customer and number: what one customer waits for isn't the next one's. */
const keys = list(text)
const keyOf = (userId: number, offerId: number) => `${userId}/${offerId}`

/**
 * Offers that wait for the customer's payment, also after a refused card and another start of the app. The marketplace
 * refuses to be asked for one again.
 */
export class AttachedOffers {
  /** Asked for, without an answer: they may be waiting. */
  readonly #unsure = new Set<string>()
  /** The customer doesn't qualify for them, and pays without. The marketplace may go on naming them. */
  readonly #refused = new Set<string>()

  constructor(
    private readonly offers: Pick<Offers, 'attachOffer' | 'isQualifiedFor'>,
    private readonly store: SecuredStore,
  ) {}

  /** False: the customer doesn't qualify for it. */
  async attach(userId: number, offerId: number): Promise<boolean> {
    const key = keyOf(userId, offerId)
    if ((await this.store.read('attached_offers', keys))?.includes(key)) return true
    if (!(await this.#ask(key, offerId))) {
      this.#refused.add(key)
      return false
    }
    this.#unsure.delete(key)
    await this.#change((attached) => [...attached, key])
    return true
  }

  /** Whether a payment with it has come to nothing since the app was started. */
  isRefused(userId: number, offerId: number) {
    return this.#refused.has(keyOf(userId, offerId))
  }

  /** It has been paid out. */
  forget(userId: number, offerId: number): Promise<void> {
    return this.#change((attached) => attached.filter((key) => key !== keyOf(userId, offerId)))
  }

  /** A device that can't remember it changes nothing about the payment. */
  async #change(edit: (attached: readonly string[]) => readonly string[]) {
    try {
      await this.store.update('attached_offers', (attached: readonly string[] | null) => edit(attached ?? []), keys)
    } catch (error) {
      raiseLater(error)
    }
  }

  async #ask(key: string, offerId: number) {
    try {
      if (await this.offers.attachOffer(offerId)) return true
    } catch (error) {
      if (error instanceof ApiError) this.#unsure.add(key)
      throw error
    }
    return this.#unsure.has(key) && this.offers.isQualifiedFor(offerId)
  }
}

export const attachedOffers = new Token<AttachedOffers>('AttachedOffers')
