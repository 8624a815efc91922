import { type Emit, Pager, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { DateTime } from '#core/values/index.ts'
import type { Transaction } from '#data/models/transactions.ts'
import type { Transactions } from './transactions.ts'

type TransactionsHistoryEvent =
  /** The month anew: the customer tries again, or is back. What is there stays until then. */
  | { type: 'load' }
  | { type: 'loadNextTransactionsPage' }
  /** Any day of the month. */
  | { type: 'selectTransactionsPeriod'; period: DateTime }

interface TransactionsHistoryState {
  /** A day of the month that is shown. */
  readonly period: DateTime
  /** Null until they are there. */
  readonly transactions: readonly Transaction[] | null
  readonly hasFailed: boolean
  readonly hasMore: boolean
  readonly isLoadingMore: boolean
  readonly hasLoadingMoreFailed: boolean
}

const unloaded = {
  transactions: null,
  hasFailed: false,
  hasMore: false,
  isLoadingMore: false,
  hasLoadingMoreFailed: false,
}

const pageSize = 20

/** What the customer has paid and used in one month. */
export class TransactionsHistoryController extends ScreenController<
  TransactionsHistoryEvent,
  TransactionsHistoryState
> {
  readonly #pager: Pager<Transaction>

  constructor(transactions: Transactions, period: DateTime) {
    super({ ...unloaded, period })
    const fetchPage = (index: number) => transactions.fetchTransactions(this.state.period, index, pageSize)
    this.#pager = new Pager(
      async (pageNumber, limit) => {
        const pages = Array.from({ length: limit / pageSize }, (_, i) => fetchPage(pageNumber - 1 + i))
        return { rows: (await Promise.all(pages)).flat() }
      },
      keyOf,
      pageSize,
    )
    this.handle({
      load: async (_, emit) => {
        emit.with({ hasFailed: false })
        await this.#load(emit)
      },
      selectTransactionsPeriod: async ({ period }, emit) => {
        this.#pager.clear()
        emit({ ...unloaded, period })
        await this.#load(emit)
      },
      loadNextTransactionsPage: async (_, emit) => {
        emit.with({ isLoadingMore: true, hasLoadingMoreFailed: false })
        await this.#load(emit, () => this.#pager.loadMore())
      },
    })
  }

  /** Only the newest load changes the state, also for those before it. */
  async #load(emit: Emit<TransactionsHistoryState>, load = () => this.#pager.reload()) {
    try {
      if (!(await load())) return
      const { rows, hasMore } = this.#pager
      emit.with({ ...unloaded, transactions: rows, hasMore })
    } catch (error) {
      const { transactions, isLoadingMore } = this.state
      emit.with({ hasFailed: !transactions, isLoadingMore: false, hasLoadingMoreFailed: isLoadingMore })
      reportFault(error)
    }
  }
}

/** Chats, calls and payments may share their numbers. */
export const keyOf = ({ majorType, id, date }: Transaction) => `${majorType} ${id} ${date}`

export const transactionsHistoryController = new Token<TransactionsHistoryController>('TransactionsHistoryController')
