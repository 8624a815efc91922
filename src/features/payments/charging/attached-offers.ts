import type { Clock } from '#core/controller/index.ts'
import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import { askSurely } from '#core/network/index.ts'
import { CustomerEntries } from '#core/storage/customer-entries.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { list, text } from '#core/values/index.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { RewardOffer } from '#data/models/offers.ts'

type OnOffer = Pick<RewardOffer, 'id' | 'expirationDate'>

const numberOf = ({ id }: OnOffer) => `${id}/`
/** An offer may come again under its number: then it ends at another time. */
const keyOf = (offer: OnOffer) => numberOf(offer) + offer.expirationDate.toJson()

/**
 * Offers that wait for the customer's payment, also after a refused card and another start of the app. The marketplace
 * refuses to be asked for one again.
 */
export class AttachedOffers {
  /** The customer doesn't qualify for them, and pays without. The marketplace may go on naming them. */
  readonly #refused = new Set<string>()
  /** The keys of those that wait. A number alone stands for one that was asked for without an answer. */
  readonly #attached: CustomerEntries<readonly string[]>

  constructor(
    private readonly offers: Pick<Offers, 'attachOffer' | 'isQualifiedFor'>,
    store: SecuredStore,
    private readonly clock: Clock,
  ) {
    this.#attached = new CustomerEntries(store, 'attached_offers', list(text))
  }

  /** False: the customer doesn't qualify for it. */
  async attach(userId: number, offer: OnOffer): Promise<boolean> {
    const [key, number] = [keyOf(offer), numberOf(offer)]
    const known = (await this.#attached.find(userId)) ?? []
    if (known.includes(key)) return true
    // It may be waiting already: asked for without an answer, or found with another end.
    let mayWait = known.some((other) => other.startsWith(number))
    if (!mayWait) await this.#change(userId, (attached) => [...attached, number])
    const ask = async () =>
      (await this.offers.attachOffer(offer.id)) || (mayWait && this.offers.isQualifiedFor(offer.id))
    const askAgain = () => {
      // Whichever of the two comes first, the other one is refused.
      mayWait = true
      return ask()
    }
    if (!(await askSurely(ask, this.clock, askAgain))) {
      this.#refused.add(key)
      await this.forget(userId, offer)
      return false
    }
    await this.#change(userId, (attached) => [...attached, key])
    return true
  }

  /** Whether a payment with it has come to nothing since the app was started. */
  isRefused(offer: OnOffer) {
    return this.#refused.has(keyOf(offer))
  }

  /** It has been paid out, or never will be. */
  forget(userId: number, offer: OnOffer): Promise<void> {
    return this.#change(userId, (attached) => attached.filter((key) => !key.startsWith(numberOf(offer))))
  }

  /** A device that can't remember it changes nothing about the payment. */
  async #change(userId: number, edit: (attached: readonly string[]) => readonly string[]) {
    try {
      await this.#attached.update(userId, (attached = []) => edit(attached))
    } catch (error) {
      raiseLater(error)
    }
  }
}

export const attachedOffers = new Token<AttachedOffers>('AttachedOffers')
