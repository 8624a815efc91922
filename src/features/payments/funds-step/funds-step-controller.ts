import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { reportFault } from '#core/network/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { SessionReason } from '#data/models/chat-session.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { UserPriceBucket } from '#data/models/top-ups.ts'
import type { Cashier, PaymentEnd } from '../charging/cashier.ts'
import type { Funds } from '../charging/funds.ts'
import { Payment } from '../charging/payment.ts'
import { amountError, amountOf, canConfirm, type FundsChoices, type FundsStepState } from './funds-step-state.ts'
import type { TalkPrices } from './talk-prices.ts'

type FundsStepEvent =
  | { type: 'load' }
  | { type: 'tileChosen'; tile: UserPriceBucket }
  | { type: 'amountTyped'; amount: string }
  | { type: 'payOptionChosen'; option: 'prePay' | 'postPay' }
  | { type: 'methodChosen'; method: PaymentMethod }
  | { type: 'confirmed' }
  | { type: 'balanceHeard' }
  /** The chat around the step ends: by the customer, or by the countdown. */
  | { type: 'chatEnded'; reason: SessionReason }

export type FundsStepEnd =
  | Exclude<PaymentEnd, { type: 'left' }>
  | { readonly type: 'payLater'; readonly method: PaymentMethod }
  | { readonly type: 'chatEnded'; readonly reason: SessionReason }

/** Where the step stands. */
export interface FundsStepPlace {
  /** The screen that charges, for the marketplace. */
  readonly source: string
  /** Without one, only an offer is redeemed. */
  readonly listing?: Listing
  find(): Promise<FundsChoices>
  report?(end: FundsStepEnd): void
}

interface Services {
  readonly analytics: Analytics
  readonly talkPrices: Pick<TalkPrices, 'findMinutes'>
  readonly funds: Pick<Funds, 'state' | 'inDoubt' | 'confirm'>
  readonly balance: Pick<CustomerBalance, 'listen'>
  readonly cashier: Pick<Cashier, 'take'>
}

type State = FundsStepState & { readonly ended?: OneShot<FundsStepEnd> }

/** Takes money for talking with an advisor: an amount to choose or to type, or the word that it comes afterwards. */
export class FundsStepController extends ScreenController<FundsStepEvent, State> {
  readonly #services: Services
  readonly #place: FundsStepPlace
  /** The newest question for the typed amount's minutes. Answers to older ones have nothing to say. */
  #question: Promise<void> = Promise.resolve()
  /** Paid here, though nobody knows yet whether the money has arrived. */
  #doubted: Payment | null = null

  constructor(services: Services, place: FundsStepPlace) {
    super({
      step: 'loading',
      payOption: 'none',
      tiles: [],
      tile: null,
      typed: '',
      minutes: null,
      minimum: 0,
      isPostPayOffered: false,
      method: null,
      offer: null,
      isPaying: false,
    })
    this.#services = services
    this.#place = place
    this.handle({
      load: whenIdle((_, emit) => this.#open(emit)),
      tileChosen: ({ tile }, emit) => {
        this.#forgetTyped(emit)
        emit.with({ tile, payOption: 'prePay' })
      },
      amountTyped: ({ amount }, emit) => {
        // The amount counts from the keystroke on, and its minutes follow.
        emit.with({ typed: amount, tile: null, minutes: null, payOption: 'prePay' })
        const question = this.#findMinutes(Number(amount), (minutes) => {
          if (this.#question === question) emit.with({ minutes })
        })
        this.#question = question
      },
      payOptionChosen: ({ option }, emit) => {
        if (option === this.state.payOption) return
        const isBefore = option === 'prePay'
        services.analytics.trackEvent('Pay Before Chat Changed', { Enabled: isBefore, Disabled: !isBefore })
        services.analytics.trackEvent('Pay After Chat Changed', { Enabled: !isBefore, Disabled: isBefore })
        if (!isBefore) this.#forgetTyped(emit)
        emit.with({ payOption: option })
      },
      methodChosen: ({ method }, emit) => emit.with({ method }),
      confirmed: whenIdle(async (_, emit) => {
        emit.with({ isPaying: true })
        let end: FundsStepEnd | null = null
        try {
          end = await this.#pay()
          if (end) this.#end(end, emit)
          if (end?.type === 'unknown') this.#doubted = end.payment
        } finally {
          // Nothing more can be paid on a page that is about to close.
          emit.with({ isPaying: !!end && end.type !== 'unknown' })
        }
      }),
      balanceHeard: async (_, emit) => {
        // Whoever has closed the word about the doubt has paid all the same, and would do so again.
        if (!this.#doubted || services.funds.inDoubt) return
        const end = await services.funds.confirm()
        if (end?.type !== 'paid' || end.payment !== this.#doubted) return
        this.#doubted = null
        emit.with({ isPaying: true })
        this.#end(end, emit)
      },
      chatEnded: (end, emit) => {
        // A payment that is on its way may still save the chat.
        if (!services.funds.state) this.#end(end, emit)
      },
    })
    this.lifetime.onClose(services.balance.listen(() => this.add({ type: 'balanceHeard' })))
  }

  async #open(emit: Emit<State>) {
    emit.with({ step: 'loading' })
    try {
      const found = await this.#place.find()
      const tile = found.tiles.find(({ isDefault }) => isDefault) ?? found.tiles[0] ?? null
      emit.with({ ...found, tile, payOption: found.isPostPayOffered ? 'none' : 'prePay', step: 'ready' })
    } catch (error) {
      emit.with({ step: 'failed' })
      reportFault(error)
    }
  }

  #forgetTyped(emit: Emit<State>) {
    this.#question = Promise.resolve()
    emit.with({ typed: '', minutes: null })
  }

  async #findMinutes(amount: number, tell: (minutes: FundsStepState['minutes']) => void) {
    const { listing } = this.#place
    // Only then is this the newest question.
    await null
    if (!amount || amountError(this.state)) return
    if (this.state.offer) return tell(this.state.offer.offer.rewardAmount)
    if (!listing) return
    tell('loading')
    try {
      tell(await this.#services.talkPrices.findMinutes(listing, amount))
    } catch (error) {
      tell('failed')
      reportFault(error)
    }
  }

  async #pay(): Promise<FundsStepEnd | null> {
    await this.#question
    const { method, payOption } = this.state
    // Whoever has left meanwhile pays nothing any more.
    if (this.isClosed || !method || !canConfirm(this.state)) return null
    if (payOption === 'postPay') return { type: 'payLater', method }
    const end = await this.#services.cashier.take(this.#paymentWith(method))
    return end.type === 'left' ? null : end
  }

  #paymentWith(method: PaymentMethod): Payment {
    const { tile, minutes, offer } = this.state
    return new Payment({
      method,
      offer,
      amount: amountOf(this.state),
      source: this.#place.source,
      rechargeMethod: tile ? 'priceBucket' : 'manualInput',
      minutes: tile?.minuteQuantity ?? Number(minutes),
    })
  }

  #end(end: FundsStepEnd, emit: Emit<State>) {
    this.#place.report?.(end)
    emit.with({ ended: new OneShot(end) })
  }
}
