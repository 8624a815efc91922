import type { Analytics, CustomerReports, Introduction } from '#core/analytics/index.ts'
import type { Release } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { SecuredStore } from '#core/storage/index.ts'
import type { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { SignInResult, UserAccount } from '#data/models/account.ts'
import type { DeepLinkRouter } from '#features/links/index.ts'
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
  readonly links: Pick<DeepLinkRouter, 'hold'>
  readonly attention: Pick<AccountAttentionController, 'add'>
  readonly reports: CustomerReports
  readonly analytics: Analytics
  readonly logger: AppLogger
}

/**
 * Where all roads of signing in end: the user agreement is accepted, the device remembers the customer, and the outside
 * services hear of them. Until then nothing else in the app knows them, so that whoever gives up leaves nothing behind.
 *
 * Every method answers whether the customer may go on, and fails with the `ApiError` of a request that has failed; the
 * customer can then try again.
 *
 * A screen's controller owns one. Closed before the customer has accepted, it signs them out.
 */
export class Arrival {
  /**
   * Where the marketplace counts a customer as signed in who hasn't accepted the agreement yet. There is one at most: a
   * sign-in that is given up for another one has no say any more.
   */
  static #halfway?: Arrival
  /** Lets links and pushes go on, which wait meanwhile: they would close the page, and sign out whoever is just accepting. */
  static #letLinksGo?: Release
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
    this.services.logOut.holdSignIn()
    if (!this.#isClosed || !Arrival.#halfway) Arrival.#halfway = this
    Arrival.#letLinksGo ??= this.services.links.hold()
    if (this.#isClosed) void this.#leave()
  }

  /** The last steps, for a customer whose account is known. Whoever hasn't accepted the agreement is asked for it. */
  async enter(customer: UserAccount, introduction?: Introduction): Promise<boolean> {
    const { agreements, agreementRequest, reports, logger } = this.services
    const hasAccepted = await agreements.isUserAgreementAccepted(customer.id)
    if (this.#isClosed) return false
    if (!hasAccepted && !(await agreementRequest.ask(customer))) {
      await this.#leave()
      return false
    }
    if (!(await this.settle(customer))) return false
    reports.assignUser(customer, introduction)
    logger.info('User successfully logged in')
    return true
  }

  /** The last step of a registration: the customer had to accept the agreement for it. */
  async settle(customer: UserAccount): Promise<boolean> {
    const { user, attention, logOut } = this.services
    if (this.#isClosed) return false
    // Now they are in, whatever becomes of the page.
    await this.#end(async () => {
      const last = await user.getStoredUser()
      await user.saveStoredUser(customer)
      if (last && last.id !== customer.id) await logOut.replaceCustomer()
    })
    attention.add({ type: 'refresh' })
    return true
  }

  close() {
    this.#isClosed = true
    void this.#leave()
  }

  /** Where a step fails, the customer is told that they aren't signed in. */
  async #wholly(steps: () => Promise<boolean>) {
    this.begin()
    if (this.#isClosed) return false
    try {
      return await steps()
    } catch (error) {
      await this.#leave()
      throw error
    }
  }

  #introduce({ userid, isNewUser }: SignInResult) {
    if (isNewUser == null) return
    const to = ['analytics', 'fraudDetection', 'attribution'] as const
    this.services.reports.assignUser({ id: userid }, { isNew: isNewUser, to })
  }

  async #leave() {
    if (Arrival.#halfway === this) await this.#end(() => this.services.logOut.leave())
  }

  /** Links go on once it is stored who is here. */
  async #end(store: () => Promise<void>) {
    if (Arrival.#halfway !== this) return store()
    const letLinksGo = Arrival.#letLinksGo
    Arrival.#halfway = Arrival.#letLinksGo = undefined
    await store().finally(letLinksGo)
  }
}

export const arrival = new Token<Arrival>('Arrival')
