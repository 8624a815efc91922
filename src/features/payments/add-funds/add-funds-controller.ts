import { type Emit, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { AddFundsArgs } from '#data/funds-pages.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { Cards } from '../cards/cards.ts'
import { isExpired } from '../cards/expiration.ts'
import type { Cashier, PaymentEnd, PaymentQuestions } from '../charging/cashier.ts'
import { leastPaymentOf } from '../charging/least-payment.ts'
import { Payment } from '../charging/payment.ts'

type AddFundsEvent =
  | { type: 'load' }
  | { type: 'methodChosen'; method: PaymentMethod }
  | { type: 'amountChanged'; amount: string }
  | { type: 'submitted' }

export interface AddFundsState {
  readonly step: 'loading' | 'failed' | 'ready'
  readonly method: PaymentMethod | null
  /** When the card runs out, such as "0527", once that is known. */
  readonly expiration: string | null
  /** Empty until something is typed, "0" after it was deleted. */
  readonly amount: string
  /** In dollars; with an offer, what it asks for. */
  readonly minimum: number
  readonly isPaying: boolean
  readonly ended?: OneShot<Exclude<PaymentEnd, { type: 'left' }>>
}

interface Services {
  readonly user: Pick<StoredUser, 'getStoredUser'>
  readonly methods: Pick<PaymentMethods, 'fetchPrimaryMethod'>
  readonly cards: Pick<Cards, 'fetchCard'>
  readonly cashier: Pick<Cashier, 'take'>
  readonly now: () => number
}

export const isEnough = ({ amount, minimum }: AddFundsState) => Number(amount) >= minimum && Number(amount) > 0

/** Adds a typed amount to the balance. */
export class AddFundsController extends ScreenController<AddFundsEvent, AddFundsState> {
  readonly #services: Services

  constructor(services: Services, { source, method, offer }: AddFundsArgs) {
    super({ step: 'loading', method: method ?? null, expiration: null, amount: '', minimum: 0, isPaying: false })
    this.#services = services
    const findMinimum = async (emit: Emit<AddFundsState>) =>
      emit.with({ minimum: offer?.offer.qualifierAmount ?? leastPaymentOf(await services.user.getStoredUser()) })
    this.handle({
      load: whenIdle(async (_, emit) => {
        emit.with({ step: 'loading' })
        await findMinimum(emit)
        try {
          const found = this.state.method ?? (await services.methods.fetchPrimaryMethod())
          // The customer may have chosen one meanwhile.
          emit.with({ step: 'ready', method: this.state.method ?? found })
        } catch (error) {
          emit.with({ step: 'failed' })
          reportFault(error)
          return
        }
        await this.#checkCard(emit)
      }),
      methodChosen: (event, emit) => {
        emit.with({ step: 'ready', method: event.method, expiration: null })
        return this.#checkCard(emit)
      },
      // An emptied field is worth a word, one that was never filled isn't.
      amountChanged: ({ amount }, emit) => emit.with({ amount: amount || '0' }),
      submitted: whenIdle(async (_, emit) => {
        const { method, amount } = this.state
        if (!method || !isEnough(this.state)) return
        emit.with({ isPaying: true })
        const payment = new Payment({ method, amount: Number(amount), source, rechargeMethod: 'manualInput', offer })
        let end: PaymentEnd = { type: 'left' }
        try {
          end = await services.cashier.take(payment)
        } finally {
          // The button stays busy until the page has closed.
          emit.with(end.type === 'left' ? { isPaying: false } : { ended: new OneShot(end) })
        }
        // It may have been too little: whoever has paid elsewhere meanwhile is no newcomer any more.
        if (end.type === 'left') await findMinimum(emit)
      }),
    })
  }

  /** Looks up when the card runs out. What can't be found out leaves it as it was. */
  async #checkCard(emit: Emit<AddFundsState>) {
    const { method } = this.state
    if (method?.chargeAccountType !== 'cc') return
    const card = await this.#services.cards.fetchCard(method.id).catch(() => null)
    // Another one may have been chosen meanwhile.
    if (!card?.expiration || this.state.method?.id !== method.id) return
    const expiredCard = isExpired(card.expiration, this.#services.now())
    emit.with({ method: this.state.method.with({ expiredCard }), expiration: card.expiration })
  }
}

export const addFundsController = new Token<AddFundsController, [args: AddFundsArgs, ask: PaymentQuestions]>(
  'AddFundsController',
)
