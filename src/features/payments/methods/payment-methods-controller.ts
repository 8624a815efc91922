import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import { isWallet, type PaymentMethods, primaryAmong } from '#data/customer/payment-methods.ts'
import type { PaymentMethodArgs } from '#data/funds-pages.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import { walletForOnce } from '../charging/payment.ts'
import type { MethodChanges } from './method-changes.ts'

type PaymentMethodsEvent =
  | { type: 'load' }
  /** To pay with it from now on. */
  | { type: 'methodChosen'; method: PaymentMethod }
  | { type: 'methodOpened'; method: PaymentMethod }
  | { type: 'cardTapped' }
  | { type: 'payPalTapped' }
  | { type: 'walletTapped' }
  | { type: 'methodAdded' }

interface PaymentMethodsState {
  readonly isLoading: boolean
  /** The methods may be others by now: they couldn't be loaded, or not again. */
  readonly hasFailed: boolean
  /** Null until they are known. */
  readonly methods: readonly PaymentMethod[] | null
  /** The one that pays; in the account's list, none is marked. */
  readonly selectedId: number | null
  readonly isWalletOffered: boolean
  /** A choice is on its way to the marketplace. */
  readonly isBusy: boolean
  /** The customer wants to pay with it. */
  readonly chosen?: OneShot<PaymentMethod>
  readonly failure?: OneShot<unknown>
}

interface Services {
  readonly analytics: Analytics
  readonly methods: PaymentMethods
  readonly changes: Pick<MethodChanges, 'makeDefault' | 'listen'>
}

export const hasPayPal = ({ methods }: PaymentMethodsState) =>
  !!methods?.some(({ chargeAccountType }) => chargeAccountType === 'paypal')

/** What the customer can pay with: to choose from, or to keep in order. */
export class PaymentMethodsController extends ScreenController<PaymentMethodsEvent, PaymentMethodsState> {
  readonly #services: Services
  readonly #args: PaymentMethodArgs

  constructor(services: Services, args: PaymentMethodArgs) {
    const nothing = { methods: null, selectedId: null, isWalletOffered: false }
    super({ isLoading: true, hasFailed: false, isBusy: false, ...nothing })
    this.#services = services
    this.#args = args
    const { analytics, changes } = services
    const track = (name: string, payment_type?: string) => {
      analytics.trackEvent(name)
      if (payment_type) analytics.trackEvent('Payment Method Clicked', { payment_type, screen: 'add_funds' })
    }
    this.handle({
      load: latest((_, emit) => this.#load(emit)),
      methodChosen: whenIdle(async ({ method }, emit) => {
        this.#reportTap(method)
        const { selectedId } = this.state
        analytics.trackEvent('Payment Method Changed')
        emit.with({ selectedId: method.id, isBusy: true })
        try {
          await changes.makeDefault(method.id)
          emit.with({ isBusy: false, chosen: new OneShot(method.with({ isPrimary: true })) })
        } catch (error) {
          emit.with({ isBusy: false, selectedId, failure: failureOf(error) })
        }
      }),
      methodOpened: ({ method }) => this.#reportTap(method),
      cardTapped: () => track('Add Payment Card Clicked', 'credit_card'),
      payPalTapped: () => track('Add PayPal Account Clicked', 'paypal'),
      walletTapped: (_, emit) => {
        analytics.trackEvent('Payment Method Clicked', { payment_type: 'apple', screen: 'add_funds' })
        emit.with({ chosen: new OneShot(walletForOnce) })
      },
      methodAdded: latest(async (_, emit) => {
        await this.#load(emit)
        const { methods, hasFailed } = this.state
        const added = primaryAmong(methods ?? [])
        if (args.mode !== 'update' && !hasFailed && added) emit.with({ chosen: new OneShot(added) })
      }),
    })
    // What is chosen here is marked already.
    this.lifetime.onClose(changes.listen(() => !this.state.isBusy && this.add({ type: 'load' })))
  }

  #reportTap({ chargeAccountType }: PaymentMethod) {
    const { analytics } = this.#services
    if (chargeAccountType === 'cc') analytics.trackEvent('Update Payment Card Clicked')
    if (chargeAccountType === 'paypal') analytics.trackEvent('Update PayPal Account Clicked')
  }

  async #load(emit: Emit<PaymentMethodsState>) {
    const { mode, includeWallet = true, preselected } = this.#args
    const { methods: stored } = this.#services
    emit.with({ isLoading: true })
    try {
      const [methods, hasWallet] = await Promise.all([
        stored.fetchPaymentMethods({ includeWallet: includeWallet && mode !== 'update', preferredWallet: preselected }),
        includeWallet && mode !== 'update' && stored.canPayWithWallet(),
      ])
      const isWalletStored = methods.some(isWallet)
      const isStored = preselected && !preselected.isTemporal
      const selectedId = mode === 'update' ? null : isStored ? preselected.id : (primaryAmong(methods)?.id ?? null)
      emit.with({ isLoading: false, hasFailed: false, methods, isWalletOffered: hasWallet && !isWalletStored })
      // A choice that is on its way stays marked.
      if (!this.state.isBusy) emit.with({ selectedId })
    } catch (error) {
      emit.with({ isLoading: false, hasFailed: true })
      reportFault(error)
    }
  }
}

export const paymentMethodsController = new Token<PaymentMethodsController, [args: PaymentMethodArgs]>(
  'PaymentMethodsController',
)
