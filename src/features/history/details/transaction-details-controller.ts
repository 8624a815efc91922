import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, latest, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { orNothing, reportFault } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import type { LoyaltyProgramme } from '#data/customer/loyalty-programme.ts'
import { type LoyaltyTierKey, TierType } from '#data/models/loyalty.ts'
import type {
  CallDetailTransaction,
  ChatDetailTransaction,
  CreditResponseCredits,
  Transaction,
} from '#data/models/transactions.ts'
import type { TransactionDetails } from './transaction-details.ts'

export interface TransactionDetailsState {
  /** Null until they are there. */
  readonly details: ChatDetailTransaction | CallDetailTransaction | null
  readonly hasFailed: boolean
  readonly creditResponse: CreditResponseCredits | null
  /** The customer's reward points, as far as there are any. */
  readonly points: { readonly available: number; readonly tier: LoyaltyTierKey } | null
}

interface Services {
  readonly details: TransactionDetails
  readonly loyalty: LoyaltyProgramme
  readonly analytics: Analytics
  readonly clock: Clock
}

/** In ms. What only adds to the page doesn't hold it up, nor moves it later. */
const patience = 2_000

type TransactionDetailsEvent = { type: 'opened' } | { type: 'load' }

/** One conversation of the history. */
export class TransactionDetailsController extends ScreenController<TransactionDetailsEvent, TransactionDetailsState> {
  constructor({ details, loyalty, analytics, clock }: Services, { id, majorType }: Transaction) {
    super({ details: null, hasFailed: false, creditResponse: null, points: null })
    const isChat = majorType === 'chat'
    const ifInTime = async <T>(answer: Promise<T>) => (await within(patience, orNothing(answer), clock)) ?? null

    const fetchPoints = async () => {
      const { tiers, points } = await loyalty.fetchLoyaltyMember()
      if (!tiers.current || !points?.available) return null
      return { available: points.available, tier: TierType.of(tiers.current.type).key }
    }
    this.handle({
      opened: () => {
        analytics.trackEvent('Transaction Details Clicked')
        this.add({ type: 'load' })
      },
      load: latest(async (_, emit) => {
        emit.with({ hasFailed: false })
        try {
          const [found, points, creditResponse] = await Promise.all([
            isChat ? details.fetchChatTransactionDetails(id) : details.fetchCallTransactionDetails(id),
            ifInTime(fetchPoints()),
            isChat ? ifInTime(details.fetchOrderCredit(id)) : null,
          ])
          emit({ details: found, hasFailed: false, creditResponse, points })
        } catch (error) {
          emit.with({ hasFailed: true })
          reportFault(error)
        }
      }),
    })
  }
}

export const transactionDetailsController = new Token<TransactionDetailsController, [transaction: Transaction]>(
  'TransactionDetailsController',
)
