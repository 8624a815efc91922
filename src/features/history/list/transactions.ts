import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime, list } from '#core/values/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import { ConversationTransaction, Transaction } from '#data/models/transactions.ts'

/** What the signed-in customer has paid, and for which conversations. */
export class Transactions {
  constructor(
    private readonly api: ApiClient,
    private readonly user: StoredUser,
  ) {}

  /** A page of the month that holds this date, the newest entry first. Pages count from 0. */
  fetchTransactions(month: DateTime, index: number, size: number): Promise<readonly Transaction[]> {
    const query = { index, size, fromDT: dayIn(month, 0, 1), toDT: dayIn(month, 1, 0) }
    return this.api.get(path`account/transactions`, list(Transaction), { query })
  }

  /** The conversations that ended lately. Newcomers have none. */
  async fetchRecentConversations(): Promise<readonly ConversationTransaction[]> {
    const id = await this.user.getStoredUserId()
    return this.api.get(path`users/${id}/transactions/recent-conversations`, list(ConversationTransaction))
  }
}

/** Day 0 is the last one of the month before. */
function dayIn({ fields }: DateTime, monthsLater: number, day: number) {
  const date = new Date(fields)
  const found = Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + monthsLater, day)
  return formatDateTime(new DateTime(found), 'MM-dd-yyyy')
}

export const transactions = new Token<Transactions>('Transactions')
