import type { Analytics, CustomerReports, Introduction } from '#core/analytics/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { SignInResult, UserAccount } from '#data/models/account.ts'
import type { AgreementRequest } from '../session/agreement-request.ts'
import type { LogOut } from '../session/log-out.ts'
import type { UserAgreements } from '../session/user-agreements.ts'

/** How a customer has shown who they are. */
export type Road = 'email' | 'phone' | 'provider'

interface Services {
  readonly store: SecuredStore
  readonly accounts: UserAccounts
  readonly user: StoredUser
  readonly agreements: UserAgreements
  readonly agreementRequest: Pick<AgreementRequest, 'ask'>
  readonly logOut: LogOut
  readonly attention: Pick<AccountAttentionController, 'add'>
  readonly reports: CustomerReports
  readonly analytics: Analytics
  readonly logger: AppLogger
}

/**
 * Where all roads of signing in end: the device remembers the customer, the outside services hear of them, and the user
 * agreement is accepted. Every method answers whether the customer may go on, and fails with the `ApiError` of a request
 * that has failed; the customer can then try again.
 *
 * A screen's controller owns one. Closed before the customer has accepted, it signs them out.
 */
export class Arrival {
  /**
   * Where the marketplace counts a customer as signed in who hasn't accepted the agreement yet. There is one at most: a
   * sign-in that is given up for another one has no say any more.
   */
  static #halfway?: Arrival
  #isClosed = false

  constructor(private readonly services: Services) {}

  /** After "login" has succeeded. */
  signIn(result: SignInResult, road: Road): Promise<boolean> {
    const { store, accounts, analytics } = this.services
    return this.#wholly(async () => {
      if (road === 'provider') this.#introduce(result)
      await store.remove('filter_params')
      const user = await accounts.refreshCurrentUser(result.userid)
      if (!(await this.enter(user))) return false
      if (road !== 'phone' && !result.isNewUser) {
        const authType = result.signUpType?.toLowerCase() ?? 'email'
        analytics.trackEvent('User Logged In', { user_type: 'consumer', auth_type: authType })
      }
      return true
    })
  }

  /** After "login" has succeeded with a provider's account, where the customer came to create an account. */
  signUpWithProvider(result: SignInResult): Promise<boolean> {
    return this.#wholly(async () => {
      this.#introduce(result)
      const user = await this.services.accounts.refreshCurrentUser(result.userid)
      return this.enter(user.with({ isSocialLogin: true }), { to: ['messaging'] })
    })
  }

  /** From here on, whoever leaves is signed out. Only needed where nothing else is called yet. */
  begin() {
    if (!this.#isClosed) Arrival.#halfway = this
    else if (!Arrival.#halfway) void this.#leave()
  }

  /** The last steps, for a customer whose account is known. */
  async enter(customer: UserAccount, introduction?: Introduction): Promise<boolean> {
    const { user, reports, logger } = this.services
    if (this.#isClosed) return false
    await user.saveStoredUser(customer)
    reports.assignUser(customer, introduction)
    logger.info('User successfully logged in')
    return this.agree(customer)
  }

  /** The last step of a registration: the customer had to accept the agreement for it. */
  async settle(customer: UserAccount): Promise<boolean> {
    if (this.#isClosed) return false
    await this.services.user.saveStoredUser(customer)
    return this.#arrive()
  }

  /** Asks for the agreement, unless the customer has accepted it. */
  async agree({ id, isSocialLogin }: UserAccount): Promise<boolean> {
    const { agreements, agreementRequest } = this.services
    const hasAccepted = await agreements.isUserAgreementAccepted(id)
    if (this.#isClosed) return false
    const mayGoOn = hasAccepted || (await agreementRequest.ask({ isFirstAgreement: isSocialLogin === true }))
    return this.#arrive() && mayGoOn
  }

  close() {
    this.#isClosed = true
    if (Arrival.#halfway === this) void this.#leave()
  }

  /** Where a step fails, the device forgets the customer again: they are told that they aren't signed in. */
  async #wholly(steps: () => Promise<boolean>) {
    this.begin()
    if (this.#isClosed) return false
    try {
      return await steps()
    } catch (error) {
      if (Arrival.#halfway === this) {
        Arrival.#halfway = undefined
        await this.services.user.clearLocalUserData()
      }
      throw error
    }
  }

  #arrive() {
    if (Arrival.#halfway === this) Arrival.#halfway = undefined
    if (!this.#isClosed) this.services.attention.add({ type: 'refresh' })
    return !this.#isClosed
  }

  #introduce({ userid, isNewUser }: SignInResult) {
    if (isNewUser == null) return
    const to = ['analytics', 'fraudDetection', 'attribution'] as const
    this.services.reports.assignUser({ id: userid }, { isNew: isNewUser, to })
  }

  #leave() {
    Arrival.#halfway = undefined
    return this.services.logOut.leave()
  }
}

export const arrival = new Token<Arrival>('Arrival')
