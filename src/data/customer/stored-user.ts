import { SharedState } from '#core/controller/index.ts'
import { type ServiceLocator, Token } from '#core/locator/service-locator.ts'
import { ApiError } from '#core/network/index.ts'
import { type SecuredStore, securedStore } from '#core/storage/index.ts'
import { equal } from '#core/values/index.ts'
import { UserAccount } from '#data/models/account.ts'

/** Whoever needs a customer was asked without one. */
export class NoStoredUserError extends ApiError {
  constructor() {
    super(-1, 'Nobody is signed in.')
  }
}

/**
 * The signed-in customer, as the device remembers them. While one is stored, the app counts as signed in. What counts is
 * asked for; views can follow it: their first look may come before the store has answered, with nobody.
 */
export class StoredUser extends SharedState<UserAccount | null> {
  #isKnown = false

  constructor(private readonly store: SecuredStore) {
    super(null)
  }

  /** Whether it is certain already that nobody is signed in. */
  get isNobody() {
    return this.#isKnown && !this.state
  }

  async getStoredUser(): Promise<UserAccount | null> {
    const user = await this.store.read('user', UserAccount)
    this.tell(user)
    return user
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

  /** For signing in only: everybody else changes the customer by `change`. */
  async saveStoredUser(user: UserAccount) {
    // A full phone keeps nobody out: what it doesn't take counts until the app ends.
    await this.store.put('user', withoutSecrets(user)).catch(() => {})
    this.tell(withoutSecrets(user))
  }

  /**
   * Changes what is stored of this customer, if it is still them: an answer that comes late signs nobody in again. Gives
   * the customer as they are now, or null when somebody else is signed in by now, or nobody.
   */
  async change(id: number, edit: (user: UserAccount) => UserAccount): Promise<UserAccount | null> {
    let user: UserAccount | null | undefined
    const change = (stored: UserAccount | null) => {
      user = stored?.id === id ? withoutSecrets(edited(stored, edit)) : stored
      return user
    }
    await this.store.update('user', change, UserAccount).catch((error) => {
      // With the change made, it is the phone that is full. See above.
      if (user === undefined) throw error
    })
    this.tell(user ?? null)
    return user?.id === id ? user : null
  }

  /** Takes over what the marketplace has answered, unless the customer has changed since `before`: it may not know that. */
  renew(before: UserAccount, answer: UserAccount): Promise<UserAccount | null> {
    return this.change(before.id, (stored) => (stored.equals(before) ? answer : stored))
  }

  protected override tell(user: UserAccount | null) {
    this.#isKnown = true
    if (!equal(user, this.state)) super.tell(user)
  }
}

/** Either of them lets somebody in, and nobody reads them here. */
const withoutSecrets = (user: UserAccount) => user.with({ password: null, pin: null })

/** Not every answer of the marketplace says how the customer signs in, and whether they have ever paid. */
function edited(user: UserAccount, edit: (user: UserAccount) => UserAccount) {
  const changed = edit(user)
  return changed.with({
    isSocialLogin: changed.isSocialLogin ?? user.isSocialLogin,
    hasAddedFundsInPast: changed.hasAddedFundsInPast ?? user.hasAddedFundsInPast,
  })
}

export const storedUser = new Token<StoredUser>('StoredUser')

export const registerStoredUser = (services: ServiceLocator) =>
  services.lazySingleton(storedUser, () => new StoredUser(services.get(securedStore)))
