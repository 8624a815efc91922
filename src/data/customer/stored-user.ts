import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import { UserAccount } from '#data/models/account.ts'

/** Whoever needs a customer was asked without one. */
export class NoStoredUserError extends ApiError {
  constructor() {
    super(-1, 'Nobody is signed in.')
  }
}

/** The signed-in customer, as the device remembers them. While one is stored, the app counts as signed in. */
export class StoredUser {
  readonly #forgets = new Set<() => void>()

  constructor(private readonly store: SecuredStore) {}

  getStoredUser(): Promise<UserAccount | null> {
    return this.store.read('user', UserAccount)
  }

  async hasStoredUser(): Promise<boolean> {
    try {
      return (await this.getStoredUser()) !== null
    } catch {
      return false
    }
  }

  /** The id for request paths. Fails when nobody is signed in. */
  async getStoredUserId(): Promise<number> {
    const user = await this.getStoredUser()
    if (!user) throw new NoStoredUserError()
    return user.id
  }

  async saveStoredUser(user: UserAccount) {
    const before = await this.getStoredUser()
    await this.store.put('user', user.with({ password: null }))
    if (before && before.id !== user.id) this.#forgetCustomer()
  }

  /** Removes everything on the device that belongs to the customer. */
  async clearLocalUserData() {
    await this.store.remove('filter_params', 'favorite_filters_sort_type', 'user', 'token')
    this.#forgetCustomer()
  }

  /**
   * For services that outlive their screens and hold what belongs to a customer, such as a search or a mail count: they
   * drop it when the customer signs out and when another one signs in.
   */
  onCustomerGone(forget: () => void): Release {
    this.#forgets.add(forget)
    return () => this.#forgets.delete(forget)
  }

  #forgetCustomer() {
    for (const forget of this.#forgets) forget()
  }
}

export const storedUser = new Token<StoredUser>('StoredUser')
