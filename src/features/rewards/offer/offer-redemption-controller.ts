import { type Clock, type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { RefusedError, reportFault, UnconfirmedError } from '#core/network/index.ts'
import { within } from '#core/timing/index.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { Balance } from '#data/models/funds.ts'
import type { RewardOffer, RewardType } from '#data/models/offers.ts'
import type { UserOffer } from '#data/models/user-offers.ts'
import type { OfferDetailsStart } from '#data/offer-details-args.ts'
import type { UserOffers } from '../user-offers.ts'

type OfferRedemptionEvent =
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
    | { readonly type: 'unconfirmed' }
  readonly isLoading: boolean
  readonly navigateToAddFundsOffer: OneShot<RewardType> | null
  readonly navigateToAddPaymentMethod: OneShot<true> | null
}

interface Services {
  readonly offers: Pick<Offers, 'forget'>
  readonly userOffers: UserOffers
  readonly balance: Pick<CustomerBalance, 'refresh'>
  readonly methods: Pick<PaymentMethods, 'hasPaymentMethods'>
  readonly clock: Clock
  /** For a customer who has left the page, which would tell it. */
  readonly showFailure: (error: unknown) => void
}

/** In ms. That an offer was redeemed is worth telling before the new balance is known. */
const patience = 5_000

/** Redeems an offer: at once where it costs nothing, or else with a payment on another page. */
export class OfferRedemptionController extends ScreenController<OfferRedemptionEvent, OfferDetailsState> {
  readonly #services: Services
  readonly #offer: RewardOffer
  /** When the customer had got the offer before they paid for it. */
  #before: readonly UserOffer[] = []

  constructor(services: Services, offer: RewardOffer, subState: OfferDetailsStart) {
    super({ subState, isLoading: false, navigateToAddFundsOffer: null, navigateToAddPaymentMethod: null })
    this.#services = services
    this.#offer = offer
    const { userOffers, methods } = services
    this.handle({
      opened: (_, emit) => {
        // It was redeemed on the way here.
        if (subState.type === 'redeemed') return services.offers.forget(offer.id)
        // An earlier page may have asked for it.
        if (subState.type === 'shown') return this.#follow(userOffers.followRedemption(offer.id), emit)
      },
      redeemOfferRequested: whenIdle(async (_, emit) => {
        if (this.state.subState.type !== 'shown') return
        if (isFree(offer)) return this.#follow(userOffers.redeem(offer), emit)
        emit.with({ isLoading: true })
        try {
          this.#before = await userOffers.fetchRedemptions(offer.id)
          if (await methods.hasPaymentMethods()) emit.with({ navigateToAddFundsOffer: new OneShot(offer.rewardType) })
          else emit.with({ navigateToAddPaymentMethod: signal() })
        } catch (error) {
          emit.with({ subState: { type: 'failed' } })
          reportFault(error)
        } finally {
          emit.with({ isLoading: false })
        }
      }),
      offerRedeemed: ({ balance }, emit) => this.#showRedeemed(balance, emit),
      offerRedeemFailed: (_, emit) => emit.with({ subState: { type: 'notQualified' } }),
      paymentUnconfirmed: (_, emit) => this.#follow(userOffers.awaitPayment(offer.id, this.#before), emit),
      checkAgain: whenIdle((_, emit) => {
        if (this.state.subState.type === 'unconfirmed') return this.#follow(userOffers.followRedemption(offer.id), emit)
      }),
    })
  }

  /** Shows what becomes of the offer. Until that is known, nothing asks for it again. */
  async #follow(redeeming: Promise<unknown> | undefined, emit: Emit<OfferDetailsState>) {
    if (!redeeming) return
    emit.with({ isLoading: true })
    try {
      await redeeming
      await this.#showRedeemed(await this.#findBalance(), emit)
    } catch (error) {
      if (error instanceof UnconfirmedError) emit.with({ subState: { type: 'unconfirmed' } })
      else emit.with({ subState: { type: error instanceof RefusedError ? 'notQualified' : 'failed' } })
      if (this.isClosed && isFree(this.#offer)) this.#services.showFailure(error)
      reportFault(error)
    }
    emit.with({ isLoading: false })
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

/** An amount that is no number has to be paid all the same. */
export const isFree = ({ qualifierAmount }: RewardOffer) => qualifierAmount <= 0

export const offerRedemptionController = new Token<
  OfferRedemptionController,
  [offer: RewardOffer, subState: OfferDetailsStart]
>('OfferRedemptionController')
