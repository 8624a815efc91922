import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { UserAccounts } from '#data/customer/user-accounts.ts'
import { LogOut } from '../session/log-out.ts'
import { UserAgreements } from '../session/user-agreements.ts'
import { Arrival } from './arrival.ts'

/** What signing in needs around it in a test, with everything that outside services are told. */
export class TestArrival {
  /** In order: customers by their id, events by their name, each with what came with it. */
  readonly told: [about: unknown, details?: unknown][] = []
  readonly user: StoredUser
  readonly accounts: UserAccounts
  readonly agreements: UserAgreements
  readonly analytics = { trackEvent: (name: string, details?: unknown) => void this.told.push([name, details]) }
  readonly reports = {
    assignUser: ({ id }: { id: number }, details?: unknown) => void this.told.push([id, details]),
    unAssignUser: async () => {},
  }
  readonly attention: AccountAttentionController
  /** Whether links and pushes wait. */
  isHoldingLinks = false
  readonly links = {
    hold: () => {
      this.isHoldingLinks = true
      return () => {
        this.isHoldingLinks = false
      }
    },
  }
  readonly logger = { info: () => {}, error: () => {} }
  /** What the customer does in the agreement's dialog. */
  answer = async () => true

  constructor(readonly market: TestMarketplace) {
    this.user = new StoredUser(market.store)
    this.attention = new AccountAttentionController(market.api, this.user, { hasPaymentMethods: async () => true })
    this.accounts = new UserAccounts(market.api)
    this.agreements = new UserAgreements(market.api, 'android')
  }

  /** For another screen. */
  open(): Arrival {
    return new Arrival({
      ...this,
      store: this.market.store,
      agreementRequest: { ask: () => this.answer() },
      logOut: new LogOut({ ...this, ...this.market, beginAnew: () => this.told.push(['begins anew']) }),
    })
  }
}
