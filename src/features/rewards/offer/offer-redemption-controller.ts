import { type Clock, type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { ApiError, isRefusal } from '#core/network/index.ts'
import { pause, within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { Balance } from '#data/models/funds.ts'
import type { RewardOffer, RewardType } from '#data/models/offers.ts'
import type { OfferDetailsStart } from '#data/offer-details-args.ts'
import type { UserOffers } from '../user-offers.ts'

export type OfferRedemptionEvent =
  | { type: 'opened' }
  | { type: 'redeemOfferRequested' }
  /** A payment has brought the offer with it. */
  | { type: 'offerRedeemed'; balance: Balance | null }
  | { type: 'offerRedeemFailed' }
  /** Nobody knows yet whether the payment for it has arrived. */
  | { type: 'paymentUnconfirmed' }
  | { type: 'checkAgain' }

export interface OfferDetailsState {
  readonly subState:
    | OfferDetailsStart
    | { readonly type: 'failed' }
    /** It may have been redeemed. Until that is known, nothing may ask for it again. */
    | { readonly type: 'unconfirmed'; readonly isPaid: boolean }
  readonly isLoading: boolean
  readonly navigateToAddFundsOffer: OneShot<RewardType> | null
  readonly navigateToAddPaymentMethod: OneShot<true> | null
}

interface Services {
  readonly offers: Pick<Offers, 'attachOffer' | 'forget'>
  readonly userOffers: Pick<UserOffers, 'isRedeemed' | 'awaitPayment' | 'isPaymentAwaited'>
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly methods: Pick<PaymentMethods, 'hasPaymentMethods'>
  readonly clock: Clock
}

/** In ms. That an offer was redeemed is worth telling before the new balance is known. */
const patience = 5_000

/** In ms. Where a connection breaks, the marketplace may still be at it. */
const lastSteps = 3_000

/** Redeems an offer: at once where it costs nothing, or else with a payment on another page. */
export class OfferRedemptionController extends ScreenController<OfferRedemptionEvent, OfferDetailsState> {
  readonly #services: Services
  readonly #offer: RewardOffer

  constructor(services: Services, offer: RewardOffer, subState: OfferDetailsStart) {
    super({ subState, isLoading: false, navigateToAddFundsOffer: null, navigateToAddPaymentMethod: null })
    this.#services = services
    this.#offer = offer
    this.handle({
      opened: (_, emit) => {
        // It was redeemed on the way here.
        if (subState.type === 'redeemed') return services.offers.forget(offer.id)
        if (subState.type === 'shown' && services.userOffers.isPaymentAwaited(offer.id)) this.#await(emit)
      },
      redeemOfferRequested: whenIdle(async (_, emit) => {
        if (this.state.subState.type !== 'shown') return
        emit.with({ isLoading: true })
        try {
          // An amount that is no number has to be paid all the same.
          if (offer.qualifierAmount <= 0) return await this.#redeem(emit)
          if (await services.methods.hasPaymentMethods())
            emit.with({ navigateToAddFundsOffer: new OneShot(offer.rewardType) })
          else emit.with({ navigateToAddPaymentMethod: signal() })
        } catch (error) {
          emit.with({ subState: { type: 'failed' } })
          if (!(error instanceof ApiError)) throw error
        } finally {
          emit.with({ isLoading: false })
        }
      }),
      offerRedeemed: ({ balance }, emit) => this.#showRedeemed(balance, emit),
      offerRedeemFailed: (_, emit) => emit.with({ subState: { type: 'notQualified' } }),
      paymentUnconfirmed: (_, emit) => {
        services.userOffers.awaitPayment(offer.id)
        this.#await(emit)
      },
      checkAgain: whenIdle(async (_, emit) => {
        const { subState } = this.state
        if (subState.type !== 'unconfirmed') return
        emit.with({ isLoading: true })
        await this.#findOut(subState.isPaid, emit)
        emit.with({ isLoading: false })
      }),
    })
  }

  /** Until it is known whether the payment has come, nothing asks for another one. */
  #await(emit: Emit<OfferDetailsState>) {
    emit.with({ subState: { type: 'unconfirmed', isPaid: true } })
    this.add({ type: 'checkAgain' })
  }

  async #redeem(emit: Emit<OfferDetailsState>) {
    try {
      const isQualified = await this.#services.offers.attachOffer(this.#offer.id)
      if (isQualified) await this.#showRedeemed(await this.#findBalance(), emit)
      else emit.with({ subState: { type: 'notQualified' } })
    } catch (error) {
      if (!(error instanceof ApiError) || isRefusal(error)) throw error
      await pause(lastSteps, this.#services.clock)
      await this.#findOut(false, emit)
    }
  }

  /** Looks among the offers that the customer has had. A payment may still be on its way when it isn't there. */
  async #findOut(isPaid: boolean, emit: Emit<OfferDetailsState>) {
    try {
      const isRedeemed = await this.#services.userOffers.isRedeemed(this.#offer.id)
      if (isRedeemed) await this.#showRedeemed(await this.#findBalance(), emit)
      else emit.with({ subState: isPaid ? { type: 'unconfirmed', isPaid } : { type: 'failed' } })
    } catch (error) {
      emit.with({ subState: { type: 'unconfirmed', isPaid } })
      if (!(error instanceof ApiError)) throw error
    }
  }

  async #findBalance(): Promise<Balance | null> {
    const { balance, clock } = this.#services
    return (await within(patience, balance.refresh(), clock).catch(() => null)) ?? null
  }

  async #showRedeemed(balance: Balance | null, emit: Emit<OfferDetailsState>) {
    emit.with({ subState: { type: 'redeemed', balance } })
    await this.#services.offers.forget(this.#offer.id)
  }
}

export const offerRedemptionController = new Token<
  OfferRedemptionController,
  [offer: RewardOffer, subState: OfferDetailsStart]
>('OfferRedemptionController')
