import type { Analytics } from '#core/analytics/index.ts'
import { type Emit, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, RefusedError, reportFault } from '#core/network/index.ts'
import type { ScannedCard } from '#core/platform/index.ts'
import type { Countries } from '#data/customer/countries.ts'
import { Address, type CardDetail, type CheckoutComToken } from '#data/models/cards.ts'
import type { Country } from '#data/models/countries.ts'
import type { OfferBanner } from '#data/models/offers.ts'
import type { MethodChanges } from '../methods/method-changes.ts'
import type { CardScanner } from './card-scanner.ts'
import { CardRefusedError, type Cards, type TypedCard } from './cards.ts'

type CardEvent =
  | { type: 'load' }
  | { type: 'countryChosen'; code: string }
  | { type: 'zipTyped' }
  | { type: 'scanTapped' }
  /** What the form says, besides the country. */
  | { type: 'submitted'; card: Omit<TypedCard, 'countryCode'> }
  /** The card processor's form hands over its token, or nothing where it has none. */
  | { type: 'tokenized'; token: CheckoutComToken | null }
  | { type: 'deleted' }

interface AddUpdateCardState {
  readonly step: 'loading' | 'failed' | 'ready'
  /** Cards are accepted from these only. */
  readonly countries: readonly Country[]
  readonly countryCode: string
  /** The one that is stored already. */
  readonly card: CardDetail | null
  readonly canScan: boolean
  readonly isSaving: boolean
  /** The marketplace doesn't take the postal code. */
  readonly zipCodeError: string | null
  readonly scanned?: OneShot<ScannedCard>
  readonly scannerError?: OneShot<true>
  readonly cardError?: OneShot<unknown>
  /** Carries the offer that is lost by it, if there is one. */
  readonly successfulCardOperation?: OneShot<OfferBanner | null>
}

interface Services {
  readonly cards: Cards
  readonly changes: Pick<MethodChanges, 'remove'>
  readonly countries: Pick<Countries, 'fetchCountries'>
  readonly scanner: CardScanner
  readonly analytics: Analytics
  /** For a customer who has left the page, which would tell it. */
  readonly showFailure: (error: unknown) => void
}

/** Adds a card, or changes a stored one. Number and security code pass through, and stay in no state. */
export class CardController extends ScreenController<CardEvent, AddUpdateCardState> {
  readonly #services: Services

  constructor(services: Services, cardId?: number) {
    const empty = { countries: [], countryCode: 'US', card: null, canScan: false, zipCodeError: null }
    super({ step: 'loading', isSaving: false, ...empty })
    this.#services = services
    const { cards, changes, countries, scanner, analytics } = services
    this.handle({
      load: whenIdle(async (_, emit) => {
        emit.with({ step: 'loading' })
        try {
          const [served, card, canScan] = await Promise.all([
            countries.fetchCountries(),
            cardId === undefined ? null : cards.fetchCard(cardId),
            scanner.isThere(),
          ])
          emit.with({
            step: 'ready',
            countries: served,
            card,
            canScan,
            countryCode: card?.address?.countryCode ?? 'US',
          })
        } catch (error) {
          emit.with({ step: 'failed' })
          reportFault(error)
        }
      }),
      countryChosen: ({ code }, emit) => emit.with({ countryCode: code }),
      zipTyped: (_, emit) => emit.with({ zipCodeError: null }),
      scanTapped: whenIdle(async (_, emit) => {
        const card = await scanner.scan()
        emit.with(card ? { scanned: new OneShot(card) } : { scannerError: signal() })
      }),
      submitted: whenIdle(({ card }, emit) => this.#save(emit, () => this.#send(card, cardId))),
      tokenized: whenIdle(({ token }, emit) =>
        this.#save(emit, async () => {
          if (!token) throw new RefusedError('The card processor gives no token.')
          return cards.addTokenizedCard(token)
        }),
      ),
      deleted: whenIdle((_, emit) =>
        this.#save(emit, async () => {
          analytics.trackEvent('Delete Payment Card Clicked')
          await changes.remove(cardId!)
          return null
        }),
      ),
    })
  }

  async #send(typed: Omit<TypedCard, 'countryCode'>, cardId?: number) {
    const { cards } = this.#services
    const { countryCode, card } = this.state
    if (!card || cardId === undefined) return cards.addCard({ ...typed, countryCode })
    const { postalCode, expiration, nameOnAccount, cvvCode } = typed
    const address = (card.address ?? new Address()).with({ postalCode, countryCode })
    await cards.updateCard(cardId, card.with({ expiration, nameOnAccount, cvvCode, address }))
    return null
  }

  async #save(emit: Emit<AddUpdateCardState>, save: () => Promise<OfferBanner | null>) {
    emit.with({ isSaving: true, zipCodeError: null })
    try {
      const lostOffer = await save()
      // The form stays covered until its page has closed.
      emit.with({ successfulCardOperation: new OneShot(lostOffer) })
    } catch (error) {
      const zipCodeError = error instanceof CardRefusedError ? error.errors.get('postalCode')?.[0] : undefined
      emit.with({ isSaving: false, zipCodeError: zipCodeError ?? null, cardError: failureOf(error) })
      if (this.isClosed) this.#services.showFailure(error)
    }
  }
}

export const cardController = new Token<CardController, [cardId?: number]>('CardController')
