import type { CustomerReports } from '#core/analytics/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, ApiError, identifierHeader, path } from '#core/network/index.ts'
import { beginNextStay } from '#core/platform/stay.ts'
import { claim, isClaimed, whenUnclaimed } from '#core/platform/window-claims.ts'
import { customerKeys, type SecuredStore } from '#core/storage/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'

type FirstPages = readonly ('home' | 'auth')[]

interface Services {
  readonly api: ApiClient
  readonly user: StoredUser
  readonly store: SecuredStore
  readonly reports: Pick<CustomerReports, 'unAssignUser'>
  /** Loads the app anew, with these pages open. */
  readonly beginAnew: (pages: FirstPages) => void
}

const signIn = 'sign-in'

/**
 * Lets customers go. Whoever comes after them gets a new document, in which nothing is left of theirs: no answer, no page,
 * and no work that is still under way. So nobody hears here that a customer has gone.
 */
export class LogOut {
  /** With which pages the app begins anew for a customer who is just logging out. */
  #pagesAfter?: FirstPages

  constructor(private readonly services: Services) {}

  /** Ends the session at the marketplace first. Refused or without an answer, it fails and changes nothing. */
  async logOut(pages: FirstPages = ['home']): Promise<never> {
    this.#pagesAfter = pages
    try {
      const { status } = await this.#endSession()
      if (status !== 200) throw new ApiError(status, 'The log-out was refused.')
    } finally {
      this.#pagesAfter = undefined
    }
    return this.#forgetAll(pages)
  }

  /**
   * The marketplace has ended the sign-in by itself. It needn't be asked. Answers false when nobody was signed in. It may
   * say so only when the customer logs out, who gets what they wanted.
   */
  async endSignIn(): Promise<false> {
    if (!(await this.services.user.hasStoredUser())) return false
    return this.#pagesAfter ? this.#forgetAll(this.#pagesAfter) : this.#forget(['home', 'auth'])
  }

  /** Somebody has signed in while another window had somebody else in it. Neither goes on with what it holds. */
  async replaceCustomer(): Promise<never> {
    await this.services.store.put('is_departure_unreported', true).catch(() => {})
    beginNextStay()
    return this.#beginAnew(['home'])
  }

  /** Another window that starts leaves alone what is on its way here. */
  holdSignIn() {
    claim(signIn)
  }

  /** For a sign-in that is given up. The device forgets it at once, whether the marketplace hears of it or not. */
  async leave() {
    const { store } = this.services
    await store.put('is_departure_unreported', true).catch(() => {})
    // By the time the marketplace has answered, somebody may have signed in anew.
    const identifier = await store.read('token')
    await store.remove(...customerKeys)
    if (identifier) this.#endSession(identifier).catch(() => {})
    this.#reportDeparture()
  }

  /** At the start of the app: the last customer has gone, or the app ended in the middle of their sign-in. */
  async finishLeaving() {
    if (await this.services.store.read('is_departure_unreported')) this.#reportDeparture()
    if (!(await this.#isHalfway())) return
    if (!(await isClaimed(signIn))) return this.leave()
    void whenUnclaimed(signIn, async () => {
      if (await this.#isHalfway()) await this.leave()
    })
  }

  /** Outside services hear of it late. Where the app has ended by then, its next start tells them, whoever is in by now. */
  #reportDeparture() {
    const { store, reports } = this.services
    void reports.unAssignUser().then(() => store.remove('is_departure_unreported').catch(() => {}))
  }

  async #isHalfway() {
    const { store, user } = this.services
    return (await store.read('is_customer_known')) && !(await user.getStoredUser())
  }

  /** Also what would wait for the customer's next sign-in. */
  async #forgetAll(pages: FirstPages) {
    await this.services.store.remove('drafts')
    return this.#forget(pages)
  }

  async #forget(pages: FirstPages) {
    await this.services.store.endStay()
    return this.#beginAnew(pages)
  }

  /** Nobody here goes on after that. */
  #beginAnew(pages: FirstPages) {
    this.services.beginAnew(pages)
    return new Promise<never>(() => {})
  }

  /** Tells only the marketplace. A sign-in that the device has forgotten already is named by its identifier. */
  #endSession(identifier?: string | null) {
    const headers = { [identifierHeader]: identifier }
    return this.services.api.post(path`logout`, undefined, null, { headers, isRepeatable: true })
  }
}

export const logOut = new Token<LogOut>('LogOut')
