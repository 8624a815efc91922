import type { Release, Stateful } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { equal } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { Balance, type FeesEnvelop, FeesRequest, FeesResponse } from '#data/models/funds.ts'

type Listener = (balance: Balance | null) => void

/** What the signed-in customer has. Null isn't known yet: never draw it as nothing left. */
export class CustomerBalance implements Stateful<Balance | null> {
  readonly #listeners = new Set<Listener>()
  #state: Balance | null = null
  /** The newest word on the balance: an answer to an older question has nothing to say any more. */
  #newest = {}

  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {
    user.onCustomerGone(() => this.#tell(null))
  }

  get state() {
    return this.#state
  }

  readonly listen = (listener: Listener): Release => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Asks the marketplace. Without an answer it fails, and what was known still counts. */
  async refresh(): Promise<Balance> {
    const question = {}
    this.#newest = question
    const id = await this.user.getStoredUserId()
    const balance = await this.api.get(path`users/${id}/balance`, Balance)
    if (this.#newest === question) this.#tell(balance)
    return balance
  }

  /** For whoever has just heard it, from the answer to a charge for example. */
  set(balance: Balance) {
    this.#tell(balance)
  }

  /** What a conversation costs, and how long the balance lasts, now and with these funds. */
  fetchFeeQuote(listingId: number, additionalFunds?: number): Promise<FeesEnvelop> {
    return this.api.post(path`orders/prepare`, new FeesRequest({ listingId, additionalFunds }), FeesResponse)
  }

  #tell(balance: Balance | null) {
    this.#newest = {}
    if (equal(balance, this.#state)) return
    this.#state = balance
    for (const listener of [...this.#listeners]) listener(balance)
  }
}

export const customerBalance = new Token<CustomerBalance>('CustomerBalance')
