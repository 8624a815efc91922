import type { Clock } from '#core/controller/index.ts'
import { remember } from '#core/platform/remember.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { pause } from '#core/timing/index.ts'
import { flag, int, optional, record } from '#core/values/index.ts'
import { SessionFeeEligibility } from '#data/models/loyalty.ts'
import { PrequalifiedOffer, SpecialOffer } from '#data/models/offers.ts'
import type { StoredUser } from './stored-user.ts'

/** In ms. A page appears without its banners rather than later. */
const patience = 300
const step = 20

class StoredOffers extends record('StoredOffers', {
  /** None for a visitor. */
  customerId: optional(int),
  prequalified: optional(PrequalifiedOffer),
  special: optional(SpecialOffer),
  sessionFee: optional(SessionFeeEligibility),
  /** Home asks for it only where the customer is in the loyalty programme. */
  isSessionFeeKnown: flag,
}) {}

/** What was found last; undefined where nobody has answered yet. */
interface Answers {
  readonly offer?: PrequalifiedOffer | SpecialOffer | null
  readonly sessionFee?: SessionFeeEligibility | null
}

export type OfferKind = keyof Answers

/**
 * The offers above a page's content, as they were found last, also before a restart. Pages begin with them, so that nothing
 * moves under a finger when they have heard them again.
 */
export class LastOffers {
  #answers: Answers = {}

  constructor(
    private readonly store: SecuredStore,
    private readonly user: StoredUser,
    private readonly clock: Clock,
  ) {}

  get offer() {
    return this.#answers.offer ?? null
  }

  get sessionFee() {
    return this.#answers.sessionFee ?? null
  }

  areKnown(kinds: readonly OfferKind[]) {
    return kinds.every((kind) => this.#answers[kind] !== undefined)
  }

  /** Brings back what was found before the app was closed. */
  readonly recall = remember(async () => {
    const customerId = await this.#customerId()
    const stored = await this.store.read('last_offers', StoredOffers).catch(() => null)
    if (!stored || stored.customerId !== customerId) return
    const { prequalified, special, sessionFee, isSessionFeeKnown } = stored
    const offer = prequalified ?? special
    // One that has ended would move the page as it goes.
    const hasEnded = offer && offer.expirationDate.toDate().getTime() < this.clock.now()
    this.#answers = { ...(!hasEnded && { offer }), ...(isSessionFeeKnown && { sessionFee }), ...this.#answers }
  })

  /** Resolves when they are known, or when a page can't wait for them any longer. */
  async whenKnown(kinds: readonly OfferKind[]) {
    await this.recall()
    for (let waited = 0; waited < patience && !this.areKnown(kinds); waited += step) await pause(step, this.clock)
  }

  /** Keeps what was found for this customer, if it is still them. */
  async keep(customerId: number | null, answer: Answers) {
    if ((await this.#customerId()) !== customerId) return
    this.#answers = { ...this.#answers, ...answer }
    if (!this.areKnown(['offer'])) return
    const { offer, sessionFee } = this
    const stored = new StoredOffers({
      customerId,
      prequalified: offer?.isPrequalified ? offer : null,
      special: offer?.isPrequalified === false ? offer : null,
      sessionFee,
      isSessionFeeKnown: this.areKnown(['sessionFee']),
    })
    // Without it, the next start waits for them once more.
    this.store.put('last_offers', stored).catch(() => {})
  }

  async #customerId() {
    const user = await this.user.getStoredUser().catch(() => null)
    return user?.id ?? null
  }
}
