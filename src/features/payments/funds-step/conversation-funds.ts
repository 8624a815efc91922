import { Token } from '#core/locator/service-locator.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { FundsStepArgs } from '#data/funds-pages.ts'
import type { UserAccount } from '#data/models/account.ts'
import type { Listing } from '#data/models/listing.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import { UserPriceBucket } from '#data/models/top-ups.ts'
import { offerBannerFromOffer } from '#data/offer-banner.ts'
import type { AttachedOffers } from '../charging/attached-offers.ts'
import type { PaymentQuestions } from '../charging/cashier.ts'
import { leastPaymentOf } from '../charging/least-payment.ts'
import type { FundsStepController, FundsStepPlace } from './funds-step-controller.ts'
import type { FundsChoices } from './funds-step-state.ts'
import type { TalkPrices } from './talk-prices.ts'

interface Services {
  readonly user: Pick<StoredUser, 'getStoredUser'>
  readonly offers: Pick<Offers, 'fetchRedeemableSpecialOffer'>
  readonly attachedOffers: Pick<AttachedOffers, 'isRefused'>
  readonly methods: Pick<PaymentMethods, 'fetchPrimaryMethod'>
  readonly talkPrices: TalkPrices
}

/** Before a chat or a call. An offer of minutes takes the place of the amounts to choose from. */
export class ConversationFunds implements FundsStepPlace {
  readonly source: string
  readonly listing?: Listing

  constructor(
    private readonly services: Services,
    private readonly args: FundsStepArgs,
  ) {
    this.source = args.source
    this.listing = args.listing
  }

  async find(): Promise<FundsChoices> {
    const { user, methods } = this.services
    const customer = await user.getStoredUser()
    const [method, offer] = await Promise.all([
      this.args.method ?? methods.fetchPrimaryMethod({ includeWallet: this.args.isChat }),
      this.args.offer ?? this.#findOffer(customer),
    ])
    if (offer) return { ...choicesOf(offer), method }
    const [tiles, isPostPayOffered] = await this.#findTiles()
    return {
      tiles,
      isPostPayOffered,
      minimum: leastPaymentOf(customer, this.listing?.price ?? 0),
      method,
      offer: null,
    }
  }

  async #findTiles() {
    const { talkPrices } = this.services
    const { listing, isChat, source } = this.args
    if (!listing) return [[], false] as const
    // A place in a line asks for minutes now.
    const isForNow = !source.startsWith('arrange_')
    return Promise.all([
      talkPrices.fetchPriceBuckets(listing.id),
      isChat && isForNow && talkPrices.isPostPayAvailable(),
    ])
  }

  /** Offers of money belong to the account's own page. */
  async #findOffer(customer: UserAccount | null): Promise<OfferBanner | null> {
    if (!customer || !this.listing?.advisor?.optedIntoOffers) return null
    const { offers, attachedOffers, talkPrices } = this.services
    const offer = await talkPrices.ifInTime(offers.fetchRedeemableSpecialOffer())
    if (!offer || attachedOffers.isRefused(offer)) return null
    return offer.rewardType === 'time' && offer.qualifierAmount > 0 ? offerBannerFromOffer(offer) : null
  }
}

function choicesOf(offer: OfferBanner) {
  const { qualifierAmount: price, rewardAmount } = offer.offer
  const minutes = Math.trunc(rewardAmount)
  const tile = new UserPriceBucket({ boxOrder: 1, totalPrice: price, minuteQuantity: minutes, isDefault: true })
  return { tiles: [tile], minimum: price, isPostPayOffered: false, offer }
}

export const conversationFundsController = new Token<FundsStepController, [args: FundsStepArgs, ask: PaymentQuestions]>(
  'ConversationFundsController',
)
