import { type Emit, latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { NoConnectionError, reportFault } from '#core/network/index.ts'
import type { ChatPayload } from '#data/chat-payload.ts'
import type { ConfirmConversationArgs } from '#data/conversation-args.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import type { Offers } from '#data/customer/offers.ts'
import type { PaymentMethods } from '#data/customer/payment-methods.ts'
import { type PhoneEntry, type PhoneInputValue, withTyped } from '#data/customer/phone-entry.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { FundsOutcome } from '#data/funds-pages.ts'
import { type ArrangedChat, CallSource } from '#data/models/calls-and-arranged-chats.ts'
import { ChatSource, webTrackOf } from '#data/models/chat-source.ts'
import type { FeesEnvelop } from '#data/models/funds.ts'
import type { Listing } from '#data/models/listing.ts'
import type { PaymentMethod } from '#data/models/payment-methods.ts'
import type { Listings, LiveListingController } from '#features/advisors/index.ts'
import { type CallServices, callBack } from '../call/call-back.ts'
import type { CallOutcome } from '../call/call-repository.ts'
import { missingFunds } from '../missing-funds.ts'

interface Services extends CallServices {
  readonly listings: Listings
  readonly offers: Pick<Offers, 'addFreeMinutes'>
  /** Tells when the advisor comes or goes. */
  follow(listing: Listing): LiveListingController
  readonly balance: CustomerBalance
  readonly paymentMethods: PaymentMethods
  readonly user: StoredUser
}

type ConfirmConversationEvent =
  | { type: 'opened' }
  /** Finds the advisor and keeps them free. */
  | { type: 'load' }
  /** Asks anew what the conversation costs and what pays for it. */
  | { type: 'refresh' }
  | { type: 'addMinutes' }
  /**
   * The page that adds funds has answered, or was left without a choice: then the balance pays again, also for who wanted to
   * pay later. It is the customer's return that asks for the new minutes.
   */
  | { type: 'fundsStepEnded'; outcome?: FundsOutcome }
  | { type: 'paymentMethodChosen'; method: PaymentMethod }
  | { type: 'phoneChanged'; value: PhoneInputValue }
  | { type: 'confirmTapped' }
  | { type: 'confirm' }
  | { type: 'listingChanged'; listing: Listing }

/** Where the conversation leads from here, or why it doesn't. */
type Outcome =
  | { readonly type: 'chatConfirmed'; readonly payload: ChatPayload }
  | { readonly type: CallOutcome | 'advisorOffline'; readonly listing: Listing }
  /** The customer's turn in line isn't there yet, or is over. */
  | { readonly type: 'notTheirTurn'; readonly listing: Listing; readonly message: string }
  | { readonly type: 'noSuchConversation' }
  | { readonly type: 'failed'; readonly error: unknown }

export interface ConfirmConversationState {
  readonly isChat: boolean
  /** Null until the advisor is kept free for the customer. */
  readonly listing: Listing | null
  readonly feesEnvelop: FeesEnvelop | null
  /** Empty unless the balance is too low for the fees. */
  readonly feesError: string
  /** Null for a customer who has none, nothing while that isn't known. */
  readonly paymentMethod?: PaymentMethod | null
  readonly isPostPay: boolean
  /** Minutes, fees and method may be old ones: they are being asked for anew, or that has failed. */
  readonly refreshing: 'under way' | 'failed' | null
  readonly phone: PhoneEntry
  readonly isPlacingCall: boolean
  readonly hasFailedToOpen: boolean
  readonly outcome?: OneShot<Outcome>
}

/** The last step before a conversation that is paid for: keeps the advisor free, and says what it costs. */
export class ConfirmConversationController extends ScreenController<
  ConfirmConversationEvent,
  ConfirmConversationState
> {
  readonly #services: Services
  readonly #args: ConfirmConversationArgs
  #arrangedChat?: ArrangedChat
  /** It pays until the conversation has begun or been left, whatever else there is. */
  #chosenMethod?: PaymentMethod

  constructor(services: Services, args: ConfirmConversationArgs) {
    const isChat = 'arrangedId' in args || args.isChat
    super({
      ...{ isChat, listing: null, feesEnvelop: null, feesError: '', isPostPay: false, refreshing: null, phone: {} },
      ...{ isPlacingCall: false, hasFailedToOpen: false },
    })
    const { analytics, conversions } = services
    this.#services = services
    this.#args = args
    if ('wallet' in args) this.#chosenMethod = args.wallet
    this.handle({
      opened: () => {
        analytics.trackEvent(`${isChat ? 'Chat' : 'Call'} Setup - Confirmation Viewed`)
        if (isChat) conversions.logAnalyticsEvent('c_chat_initiated')
        this.add({ type: 'load' })
      },
      load: whenIdle((_, emit) => this.#open(emit)),
      refresh: latest((_, emit) => this.#refresh(emit)),
      addMinutes: () => {
        analytics.trackEvent('Add Funds Clicked', { screen: 'conversation confirmation' })
        if (!isChat) analytics.trackEvent('Call Setup - Details Viewed')
      },
      fundsStepEnded: ({ outcome }, emit) => {
        const isPostPay = outcome?.type === 'payLater'
        emit.with(isPostPay ? { isPostPay, feesError: '' } : { isPostPay })
        if (outcome && 'method' in outcome) this.#choose(outcome.method, emit)
      },
      paymentMethodChosen: ({ method }, emit) => this.#choose(method, emit),
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      confirmTapped: () => this.#reportTap(),
      confirm: whenIdle((_, emit) => this.#confirm(emit)),
      // One that was loaded anew doesn't tell what the advisor gives to this customer.
      listingChanged: ({ listing }, emit) => emit.with({ listing: listing.with({ offer: this.state.listing?.offer }) }),
    })
    // A payment may arrive only after the customer is back here, who would buy the same minutes again. Those that are just
    // being asked for may also be from before it.
    this.lifetime.onClose(services.balance.listen(() => this.state.feesEnvelop && this.add({ type: 'refresh' })))
  }

  async #open(emit: Emit<ConfirmConversationState>) {
    const { calls, follow } = this.#services
    const end = (outcome: Outcome) => emit.with({ outcome: new OneShot(outcome) })
    emit.with({ hasFailedToOpen: false })
    try {
      const listing = await this.#findListing(end)
      const advisorId = listing?.advisor?.id
      if (!listing) return
      if (!advisorId) return end({ type: 'noSuchConversation' })
      if (!(await calls.lockAdvisorForChat(advisorId))) return end({ type: 'advisorTaken', listing })
      emit.with({ listing })
      const advisor = this.lifetime.own(follow(listing))
      advisor.listen(({ listing }) => listing && this.add({ type: 'listingChanged', listing }))
      this.add({ type: 'refresh' })
    } catch (error) {
      emit.with({ hasFailedToOpen: true })
      if (error instanceof NoConnectionError) end({ type: 'failed', error })
      reportFault(error)
    }
  }

  /** The advisor, unless it ends here. */
  async #findListing(end: (outcome: Outcome) => void): Promise<Listing | undefined> {
    if (!('arrangedId' in this.#args)) return this.#args.listing
    const { calls, listings, offers } = this.#services
    const arrangedChat = await calls.fetchArrangedChat(this.#args.arrangedId)
    if (!arrangedChat) return void end({ type: 'noSuchConversation' })
    const listing = await listings.fetchListing(arrangedChat.listingId)
    if (arrangedChat.status !== 'customerNotified') {
      const isWaiting = arrangedChat.status === 'pending'
      const message = isWaiting
        ? 'Your chat request has not yet been accepted'
        : 'Your arranged chat was previously accepted or has expired'
      return void end({ type: 'notTheirTurn', listing, message })
    }
    this.#arrangedChat = arrangedChat
    return offers.addFreeMinutes(listing)
  }

  async #refresh(emit: Emit<ConfirmConversationState>) {
    const { listing, isChat } = this.state
    if (!listing) return
    const { balance, paymentMethods, customerPhone } = this.#services
    const isPhoneKnown = isChat || this.state.phone.onFile !== undefined
    emit.with({ refreshing: 'under way' })
    try {
      const [feesEnvelop, { monetary }, primary, found] = await Promise.all([
        balance.fetchFeeQuote(listing.id),
        balance.refresh(),
        this.#chosenMethod ?? paymentMethods.fetchPrimaryMethod({ includeWallet: isChat }),
        isPhoneKnown ? undefined : customerPhone.fetch(),
      ])
      if (found !== undefined) emit.with({ phone: { ...this.state.phone, onFile: found } })
      const feesError = this.state.isPostPay ? '' : missingFunds(feesEnvelop, monetary ?? 0)
      emit.with({ feesEnvelop, feesError, paymentMethod: this.#chosenMethod ?? primary, refreshing: null })
    } catch (error) {
      emit.with({ refreshing: 'failed' })
      reportFault(error)
    }
  }

  #choose(method: PaymentMethod, emit: Emit<ConfirmConversationState>) {
    this.#chosenMethod = method
    emit.with({ paymentMethod: method })
  }

  async #reportTap() {
    const { user, analytics } = this.#services
    const { isChat, listing } = this.state
    const customer = await user.getStoredUser()
    analytics.trackEvent(`${isChat ? 'Chat' : 'Call'} Confirmation - ${isChat ? 'Chat' : 'Call'} Now Button Clicked`, {
      listing_id: listing!.id,
      advisor_id: listing!.advisor?.id ?? -1,
      customer_id: customer?.id ?? -1,
      status: 'pending',
      source: '',
      initiated_by: 'customer',
      category: listing!.categoryName ?? '',
    })
  }

  async #confirm(emit: Emit<ConfirmConversationState>) {
    const { listing, isChat, isPostPay, paymentMethod } = this.state
    if (!listing || !paymentMethod) return
    const end = (outcome: Outcome) => emit.with({ isPlacingCall: false, outcome: new OneShot(outcome) })
    const { status } = listing.availability?.[isChat ? 'chat' : 'call'] ?? { status: 'offline' }
    if (status === 'offline') return end({ type: 'advisorOffline', listing })
    if (isChat) {
      const webtrackId = this.#webtrackId
      const payload = { listing, isPostPay, paymentMethod, arrangedChat: this.#arrangedChat, webtrackId }
      return end({ type: 'chatConfirmed', payload })
    }
    emit.with({ isPlacingCall: true })
    try {
      const type = await callBack(this.#services, listing, this.state.phone, this.#webtrackId, (phone) => {
        emit.with({ phone })
        // Whose number takes long to save may have gone back meanwhile, and expects no call that they pay for.
        return !this.isClosed
      })
      if (type) end({ type, listing })
      else emit.with({ isPlacingCall: false })
    } catch (error) {
      reportFault(error)
      end({ type: 'failed', error })
    }
  }

  /** Always a number: the marketplace takes nothing else. Most ways to an advisor's profile have none of their own. */
  get #webtrackId() {
    const { platform } = this.#services
    if ('arrangedId' in this.#args) return webTrackOf(ChatSource.of('arrangedChat'), platform)
    const { isChat, webtrackId } = this.#args
    return /^\d+$/.test(webtrackId) ? webtrackId : webTrackOf((isChat ? ChatSource : CallSource).of('other'), platform)
  }
}

export const confirmConversationController = new Token<ConfirmConversationController, [args: ConfirmConversationArgs]>(
  'ConfirmConversationController',
)
