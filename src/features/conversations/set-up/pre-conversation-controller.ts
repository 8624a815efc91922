import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, OneShot, ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { Phones } from '#data/customer/phones.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { Listings } from '#features/advisors/index.ts'
import { reportCollision } from './advisor-collision.ts'

interface Services {
  readonly listings: Listings
  readonly phones: Phones
  readonly paymentMethods: PaymentMethods
  readonly user: StoredUser
  readonly analytics: Analytics
}

/** The conversation that is being set up. */
export interface Plan {
  readonly listing: Listing
  readonly kind: ConversationType
  /** The advisor is busy: the conversation is arranged for when they are free. */
  readonly isForLater: boolean
}

type PreConversationEvent =
  | { type: 'load' }
  /** With the phone's wallet, when the customer has just chosen to pay with it. */
  | { type: 'checkPayment'; wallet?: PaymentMethod }

interface PreConversationState {
  readonly step: 'initial' | 'addPhoneNumber' | 'paymentInformation' | 'failed'
  readonly listing: Listing
  /** Nothing is missing any more. */
  readonly ready?: OneShot<{ listing: Listing; wallet?: PaymentMethod }>
}

/** Finds out what a customer still needs before a conversation: a phone for calls, and something to pay with. */
export class PreConversationController extends ScreenController<PreConversationEvent, PreConversationState> {
  readonly #services: Services
  readonly #plan: Plan

  constructor(services: Services, plan: Plan) {
    super({ step: 'initial', listing: plan.listing })
    this.#services = services
    this.#plan = plan
    this.handle({
      load: latest((_, emit) => {
        if (this.state.step === 'initial' && !plan.isForLater)
          void reportCollision(services, plan.listing, plan.kind === 'chat')
        return this.#check(emit, () => this.#checkPhone(emit))
      }),
      checkPayment: latest(({ wallet }, emit) => this.#check(emit, () => this.#checkPayment(emit, wallet))),
    })
  }

  async #check(emit: Emit<PreConversationState>, check: () => Promise<void>) {
    emit.with({ step: 'initial' })
    try {
      await check()
    } catch (error) {
      // What couldn't be found out is no reason to ask the customer for it.
      emit.with({ step: 'failed' })
      reportFault(error)
    }
  }

  async #checkPhone(emit: Emit<PreConversationState>) {
    if (this.#plan.kind === 'call') {
      const known = await this.#services.phones.fetchUserPhones()
      this.#services.analytics.trackEvent('Call Setup - Details Viewed')
      if (known.length === 0) return emit.with({ step: 'addPhoneNumber' })
    }
    await this.#checkPayment(emit)
  }

  async #checkPayment(emit: Emit<PreConversationState>, wallet?: PaymentMethod) {
    const { paymentMethods, analytics } = this.#services
    const isChat = this.#plan.kind === 'chat'
    const canPay = wallet || (await paymentMethods.fetchPaymentMethods({ includeWallet: isChat })).length > 0
    if (isChat) analytics.trackEvent('Chat Setup - Details Viewed')
    if (!canPay) return emit.with({ step: 'paymentInformation' })
    emit.with({ ready: new OneShot({ listing: await this.#withPrice(), wallet }) })
  }

  /** Some lists leave out the price. Without it, too, the customer may go on. */
  async #withPrice(): Promise<Listing> {
    const { listing } = this.#plan
    if (listing.pricePerMinute !== null) return listing
    try {
      const { pricePerMinute } = await this.#services.listings.fetchAdvisorProfile(listing.id)
      return listing.with({ pricePerMinute })
    } catch (error) {
      reportFault(error)
      return listing
    }
  }
}

export const preConversationController = new Token<PreConversationController, [plan: Plan]>('PreConversationController')
