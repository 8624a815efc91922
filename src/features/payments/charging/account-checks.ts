import { raiseLater } from '#core/controller/lifetime.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { UserAccounts } from '#data/customer/user-accounts.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'

export type AccountCheck = 'correctAddress' | 'enterSecurityCode'

/** What the marketplace asks an account for before it takes a payment. */
export class AccountChecks {
  constructor(
    private readonly user: Pick<StoredUser, 'getStoredUser' | 'change'>,
    private readonly accounts: Pick<UserAccounts, 'refreshCurrentUser'>,
  ) {}

  /** Only cards are checked. The form for the address asks for the code too. */
  async find({ chargeAccountType }: PaymentMethod): Promise<AccountCheck | null> {
    const user = chargeAccountType === 'cc' ? await this.user.getStoredUser() : null
    return user?.isAvsReqd ? 'correctAddress' : user?.isCvnReqd ? 'enterSecurityCode' : null
  }

  /** Asks what the next payment needs. Without an answer, what was known still counts. */
  async refresh(userId: number) {
    try {
      const { isAvsReqd, isCvnReqd, hasAddedFundsInPast } = await this.accounts.refreshCurrentUser(userId)
      await this.user.change(userId, (stored) => stored.with({ isAvsReqd, isCvnReqd, hasAddedFundsInPast }))
    } catch {}
  }

  /** A payment has arrived. From now on, the marketplace's least amount counts. */
  async rememberPayment(userId: number) {
    try {
      const customer = await this.user.change(userId, (stored) => stored.with({ hasAddedFundsInPast: true }))
      if (customer?.isAvsReqd || customer?.isCvnReqd) void this.refresh(userId)
    } catch (error) {
      raiseLater(error)
    }
  }
}

export const accountChecks = new Token<AccountChecks>('AccountChecks')
