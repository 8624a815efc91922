import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, latest, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { orNothing, reportFault } from '#core/network/index.ts'
import type { ArrangeConversationArgs } from '#data/conversation-args.ts'
import type { CustomerBalance } from '#data/customer/customer-balance.ts'
import {
  isNewNumber,
  type PhoneEntry,
  type PhoneInputValue,
  takesTexts,
  withTyped,
} from '#data/customer/phone-entry.ts'
import type { AdvisorQueryResponse } from '#data/models/conversation-requests.ts'
import type { FeesEnvelop } from '#data/models/funds.ts'
import { missingFunds } from '../missing-funds.ts'
import type { CustomerPhone } from '../phone/customer-phone.ts'
import { type ConversationRequestRepository, RefusedRequestError } from '../requests/conversation-request-repository.ts'

interface Services {
  readonly requests: ConversationRequestRepository
  readonly balance: CustomerBalance
  readonly customerPhone: CustomerPhone
  readonly analytics: Analytics
  /** Something didn't happen. The customer may have left the page by then, with a place in the line or without. */
  readonly showFailure: (error: unknown, hasPlace: boolean) => void
}

type ArrangeConversationEvent =
  | { type: 'load' }
  /** Asks anew what the conversation costs. */
  | { type: 'refreshQuote' }
  | { type: 'balanceChanged' }
  | { type: 'phoneChanged'; value: PhoneInputValue }
  | { type: 'phoneContinued' }
  | { type: 'smsToggled'; isEnabled: boolean }
  | { type: 'arrangeTapped' }
  /** The page that asks for text messages has been answered. */
  | { type: 'smsAnswered'; isEnabled: boolean }
  | { type: 'confirmed' }
  | { type: 'keyboardChanged'; isHidden: boolean }

interface ArrangeConversationState {
  readonly content: 'initial' | 'noPhoneNumber' | 'arranging' | 'arranged'
  readonly isLoading: boolean
  /** Something couldn't be loaded: all that the page shows, or what the conversation costs by now. */
  readonly hasFailed: boolean
  /** Null until it is known. */
  readonly feesEnvelop: FeesEnvelop | null
  readonly feesError: string
  /** With the line as it was before this customer. */
  readonly advisor: AdvisorQueryResponse | null
  /** The customer's own place, once they have one. */
  readonly queuePosition: number | null
  readonly phone: PhoneEntry
  readonly isSmsEnabled: boolean
  readonly isKeyboardHidden: boolean
  readonly next?: OneShot<'smsNotification' | 'arrangedConversations'>
  /** There is no place in the line, and these are the marketplace's words for why. */
  readonly refusal?: OneShot<string>
}

/** Gets the customer into the line of an advisor who is busy. */
export class ArrangeConversationController extends ScreenController<
  ArrangeConversationEvent,
  ArrangeConversationState
> {
  readonly #services: Services
  readonly #args: ArrangeConversationArgs

  constructor(services: Services, args: ArrangeConversationArgs) {
    super({
      ...{ content: 'initial', isLoading: true, hasFailed: false, feesEnvelop: null, feesError: '', advisor: null },
      ...{ queuePosition: null, phone: {}, isSmsEnabled: false, isKeyboardHidden: true },
    })
    this.#services = services
    this.#args = args
    this.handle({
      load: latest((_, emit) => this.#busy(emit, () => this.#load(emit), missed(emit))),
      refreshQuote: latest((_, emit) =>
        this.#busy(emit, async () => emit.with(await this.#fetchQuote()), missed(emit)),
      ),
      // The customer may be typing their number: nothing covers the page, which would close the keyboard.
      balanceChanged: latest(async (_, emit) => {
        const quote = await this.#fetchQuote().catch(missed(emit))
        // A page that has failed as a whole still has to say so.
        if (quote && this.state.content !== 'initial') emit.with(quote)
      }),
      phoneChanged: ({ value }, emit) => emit.with({ phone: withTyped(this.state.phone, value) }),
      phoneContinued: whenIdle((_, emit) =>
        this.#busy(emit, async () => {
          if (await this.#savePhone(emit, false)) emit.with({ content: 'arranging' })
        }),
      ),
      smsToggled: ({ isEnabled }, emit) => emit.with({ isSmsEnabled: isEnabled }),
      arrangeTapped: whenIdle((_, emit) => this.#busy(emit, () => this.#arrange(emit))),
      smsAnswered: whenIdle(({ isEnabled }, emit) =>
        this.#busy(emit, async () => {
          emit.with({ isSmsEnabled: isEnabled })
          // That page may have changed the number: without the new one all is loaded again, since the old one must not come back.
          const onFile = await orNothing(this.#services.customerPhone.fetch())
          if (onFile === undefined) return emit.with({ content: 'initial', hasFailed: true })
          emit.with({ phone: { onFile } })
          await this.#request(emit)
        }),
      ),
      confirmed: whenIdle((_, emit) => this.#busy(emit, () => this.#confirm(emit))),
      keyboardChanged: ({ isHidden }, emit) => emit.with({ isKeyboardHidden: isHidden }),
    })
    // A payment may arrive only after the customer is back here, who would buy the same minutes again.
    this.lifetime.onClose(services.balance.listen(() => this.state.feesEnvelop && this.add({ type: 'balanceChanged' })))
  }

  async #busy(
    emit: Emit<ArrangeConversationState>,
    act: () => Promise<void>,
    onFailure = (error: unknown) => {
      this.#services.showFailure(error, this.state.content === 'arranged')
      reportFault(error)
    },
  ) {
    emit.with({ isLoading: true })
    try {
      await act()
    } catch (error) {
      onFailure(error)
    }
    emit.with({ isLoading: false })
  }

  async #fetchQuote() {
    const { balance } = this.#services
    const [feesEnvelop, { monetary }] = await Promise.all([
      balance.fetchFeeQuote(this.#args.listing.id),
      balance.refresh(),
    ])
    return { feesEnvelop, feesError: missingFunds(feesEnvelop, monetary ?? 0), hasFailed: false }
  }

  async #load(emit: Emit<ArrangeConversationState>) {
    const { customerPhone, requests } = this.#services
    const [quote, onFile, line] = await Promise.all([
      this.#fetchQuote(),
      customerPhone.fetch(),
      requests.fetchWaitListInformation(this.#args.listing.id),
    ])
    emit.with({
      ...quote,
      advisor: line.listing?.advisor ?? null,
      phone: { ...this.state.phone, onFile },
      isSmsEnabled: onFile?.isSmsNotificationEnabled ?? false,
      content: onFile ? 'arranging' : 'noPhoneNumber',
    })
  }

  /** Whether the marketplace has taken the number. */
  async #savePhone(emit: Emit<ArrangeConversationState>, isSmsEnabled: boolean) {
    const phone = await this.#services.customerPhone.save(this.state.phone, isSmsEnabled)
    emit.with({ phone })
    return !phone.refusal
  }

  async #arrange(emit: Emit<ArrangeConversationState>) {
    const { phone, isSmsEnabled } = this.state
    this.#report(`Arrange ${this.#kind} Confirmation - ${this.#kind} Now Button Clicked`, this.#ids)
    const isNew = isNewNumber(phone)
    if (isSmsEnabled && takesTexts(phone) && !isNew) return this.#request(emit)
    if (isNew && !(await this.#savePhone(emit, isSmsEnabled))) return
    emit.with({ next: new OneShot('smsNotification') })
  }

  async #request(emit: Emit<ArrangeConversationState>) {
    const { listing, type } = this.#args
    try {
      const queuePosition = await this.#services.requests.requestAdvisorConversation(listing.id, type)
      emit.with({ queuePosition, content: 'arranged' })
    } catch (error) {
      if (!(error instanceof RefusedRequestError) || this.isClosed) throw error
      emit.with({ refusal: new OneShot(error.message) })
    } finally {
      this.#report(`Arrange ${this.#kind} Requested`)
    }
  }

  async #confirm(emit: Emit<ArrangeConversationState>) {
    const { phone, isSmsEnabled, advisor } = this.state
    const availability = advisor?.availability
    this.#report(`Arrange ${this.#kind} Button Clicked`, {
      ...this.#ids,
      availability_call: availability?.callAvailability?.[0]?.type ?? null,
      availability_chat: availability?.chatAvailability ?? null,
      [`availability_${this.#args.type}`]: 'arrange',
    })
    this.#report(`Arrange ${this.#kind} Succeeded`)
    const hasToggled = takesTexts(phone) && isSmsEnabled !== (phone.onFile?.isSmsNotificationEnabled ?? false)
    if (phone.typed?.isValid && (isNewNumber(phone) || hasToggled) && !(await this.#savePhone(emit, isSmsEnabled)))
      return
    emit.with({ next: new OneShot('arrangedConversations') })
  }

  get #kind() {
    return this.#args.type === 'chat' ? 'Chat' : 'Call'
  }

  get #ids() {
    const { id, advisor } = this.#args.listing
    return { listing_id: id, advisor_id: advisor?.id ?? null }
  }

  #report(name: string, properties?: Readonly<Record<string, unknown>>) {
    this.#services.analytics.trackEvent(name, properties)
  }
}

const missed = (emit: Emit<ArrangeConversationState>) => (error: unknown) => {
  emit.with({ hasFailed: true })
  reportFault(error)
}

export const arrangeConversationController = new Token<ArrangeConversationController, [args: ArrangeConversationArgs]>(
  'ArrangeConversationController',
)
