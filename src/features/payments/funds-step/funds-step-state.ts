import { isWallet } from '#data/customer/payment-methods.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { UserPriceBucket } from '#data/models/top-ups.ts'
import { dollars } from '#ui/money/dollars.ts'

/** What a customer can choose from who is asked for money around a conversation. */
export interface FundsChoices {
  readonly tiles: readonly UserPriceBucket[]
  /** The least that can be typed, in dollars. */
  readonly minimum: number
  readonly isPostPayOffered: boolean
  readonly method: PaymentMethod | null
  readonly offer: OfferBanner | null
}

export interface FundsStepState extends FundsChoices {
  readonly step: 'loading' | 'failed' | 'ready'
  readonly payOption: 'none' | 'prePay' | 'postPay'
  /** The marked one. None is while the typed amount counts. */
  readonly tile: UserPriceBucket | null
  /** Empty while nothing is typed. */
  readonly typed: string
  /** How long the typed amount lasts, or how far that question has come. */
  readonly minutes: number | 'loading' | 'failed' | null
  readonly isPaying: boolean
}

/** What is charged: exactly the amount that is in sight. */
export const amountOf = ({ tile, typed }: FundsStepState) => tile?.totalPrice ?? Number(typed)

/** What is wrong with the typed amount, if anything. */
export const amountError = ({ typed, minimum }: FundsStepState) =>
  typed && Number(typed) < minimum
    ? `Sorry, the minimum deposit is ${dollars(minimum)}. Please enter a new amount.`
    : null

/** The wallet asks for each payment, which it can't while the customer talks. */
export const isWalletInTheWay = ({ payOption, method }: FundsStepState) => payOption === 'postPay' && isWallet(method)

export function canConfirm(state: FundsStepState) {
  if (state.payOption === 'postPay') return !isWallet(state.method)
  // Less than a minute's price buys nothing: a chat that waits for time would end all the same.
  const buysTime = state.minutes !== 'failed' && state.minutes !== 0
  return state.payOption === 'prePay' && amountOf(state) > 0 && !amountError(state) && buysTime
}
