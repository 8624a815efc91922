import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, identifierHeader, path } from '#core/network/index.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'

export class LogOut {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
    private readonly store: SecuredStore,
  ) {}

  /**
   * Ends the session at the marketplace, then forgets the customer. Refused or without an answer, it fails and changes
   * nothing. Answers false when the marketplace had ended the sign-in before: then the customer is forgotten already.
   */
  async logOut(): Promise<boolean> {
    try {
      const { status } = await this.#endSession()
      if (status !== 200) throw new ApiError(status, 'The log-out was refused.')
    } catch (error) {
      if (await this.user.hasStoredUser()) throw error
      return false
    }
    await this.user.clearLocalUserData()
    return true
  }

  /** The marketplace has ended the sign-in by itself. It needn't be asked. Answers false when nobody was signed in. */
  async endSignIn(): Promise<boolean> {
    if (!(await this.user.hasStoredUser())) return false
    await this.user.clearLocalUserData()
    return true
  }

  /** For a customer who has gone already: the device forgets them at once, whether the marketplace hears of it or not. */
  async leave() {
    // By the time the marketplace has answered, somebody may have signed in anew.
    const identifier = await this.store.read('token')
    await this.user.clearLocalUserData()
    this.#endSession(identifier).catch(() => {})
  }

  /** The app ended in the middle of a sign-in. Nobody could log out any more, or sign in as somebody else. */
  async endSignInCutOff() {
    const isHalfway = (await this.store.read('is_token_of_customer')) && !(await this.user.getStoredUser())
    if (isHalfway) await this.leave()
  }

  /** Tells only the marketplace. A sign-in that the device has forgotten already is named by its identifier. */
  #endSession(identifier?: string | null) {
    return this.api.post(path`logout`, undefined, null, { headers: { [identifierHeader]: identifier } })
  }
}

export const logOut = new Token<LogOut>('LogOut')
