import { raiseLater } from '#core/controller/lifetime.ts'
import { ApiError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { int, list } from '#core/values/index.ts'
import type { Offers } from '#data/customer/offers.ts'

const ids = list(int)

/**
 * Offers that wait for the customer's payment, also after a refused card and another start of the app. The marketplace
 * refuses to be asked for one again.
 */
export class AttachedOffers {
  /** Asked for, without an answer: they may be waiting. */
  readonly #unsure = new Set<number>()

  constructor(
    private readonly offers: Pick<Offers, 'attachOffer' | 'isQualifiedFor'>,
    private readonly store: SecuredStore,
  ) {}

  /** False: the customer doesn't qualify for it. */
  async attach(offerId: number): Promise<boolean> {
    if ((await this.store.read('attached_offers', ids))?.includes(offerId)) return true
    if (!(await this.#ask(offerId))) return false
    this.#unsure.delete(offerId)
    await this.#change((attached) => [...attached, offerId])
    return true
  }

  /** It has been paid out. */
  forget(offerId: number): Promise<void> {
    return this.#change((attached) => attached.filter((id) => id !== offerId))
  }

  /** A device that can't remember it changes nothing about the payment. */
  async #change(edit: (attached: readonly number[]) => readonly number[]) {
    try {
      await this.store.update('attached_offers', (attached: readonly number[] | null) => edit(attached ?? []), ids)
    } catch (error) {
      raiseLater(error)
    }
  }

  async #ask(offerId: number) {
    try {
      if (await this.offers.attachOffer(offerId)) return true
    } catch (error) {
      if (error instanceof ApiError) this.#unsure.add(offerId)
      throw error
    }
    return this.#unsure.has(offerId) && this.offers.isQualifiedFor(offerId)
  }
}
