import { SharedState } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { equal } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { Balance, type FeesEnvelop, FeesRequest, FeesResponse } from '#data/models/funds.ts'

/** What the signed-in customer has. Null isn't known yet: never draw it as nothing left. */
export class CustomerBalance extends SharedState<Balance | null> {
  /** The newest word on the balance: an answer to an older question has nothing to say any more. */
  #newest = {}
  /** A payment may have arrived unseen: what was known before a look that has failed isn't known any more. */
  isInDoubt = false

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {
    super(null)
  }

  /** Asks the marketplace. Without an answer it fails, and what was known still counts, unless it is in doubt. */
  async refresh(): Promise<Balance> {
    const question = {}
    this.#newest = question
    try {
      const id = await this.user.getStoredUserId()
      const balance = await this.api.get(path`users/${id}/balance`, Balance)
      if (this.#newest === question) this.#hear(balance)
      return balance
    } catch (error) {
      if (this.#newest === question) this.giveUp()
      throw error
    }
  }

  /** For whoever doesn't wait for an answer any longer. */
  giveUp() {
    if (this.isInDoubt && this.state) this.tell(null)
  }

  /** For whoever has just heard it, from the answer to a charge for example. */
  set(balance: Balance) {
    this.#hear(balance)
  }

  /** What a conversation costs, and how long the balance lasts, now and with these funds. */
  fetchFeeQuote(listingId: number, additionalFunds?: number): Promise<FeesEnvelop> {
    const request = new FeesRequest({ listingId, additionalFunds })
    return this.api.post(path`orders/prepare`, request, FeesResponse, { isRepeatable: true })
  }

  #hear(balance: Balance | null) {
    this.#newest = {}
    if (!equal(balance, this.state)) this.tell(balance)
  }
}

export const customerBalance = new Token<CustomerBalance>('CustomerBalance')
