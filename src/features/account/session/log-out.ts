import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, identifierHeader, path } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'

export class LogOut {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** Ends the session at the marketplace, then forgets the customer. Refused, it answers false and changes nothing. */
  async logOut(): Promise<boolean> {
    const hasEnded = await this.endSession()
    if (hasEnded) await this.user.clearLocalUserData()
    return hasEnded
  }

  /** The marketplace has ended the sign-in by itself. It needn't be asked. Answers false when nobody was signed in. */
  async endSignIn(): Promise<boolean> {
    if (!(await this.user.hasStoredUser())) return false
    await this.user.clearLocalUserData()
    return true
  }

  /** Tells only the marketplace. A sign-in that the device has forgotten already is named by its identifier. */
  async endSession(identifier?: string | null) {
    const headers = { [identifierHeader]: identifier }
    try {
      return (await this.api.post(path`logout`, undefined, null, { headers })).status === 200
    } catch {
      return false
    }
  }
}

export const logOut = new Token<LogOut>('LogOut')
