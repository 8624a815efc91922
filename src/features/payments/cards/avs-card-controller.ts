import { type Emit, OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf, reportFault } from '#core/network/index.ts'
import type { Countries } from '#data/customer/countries.ts'
import { Address, type CardDetail } from '#data/models/cards.ts'
import type { Country } from '#data/models/countries.ts'
import type { Cards } from './cards.ts'

/** What the form says. Country and state are chosen from menus, whose choice the state holds. */
interface CardForm {
  readonly name: string
  readonly expiration: string
  readonly cvvCode: string
  readonly street: string
  readonly apartment: string
  readonly city: string
  readonly postalCode: string
}

type AvsCardEvent =
  | { type: 'load' }
  | { type: 'countryChosen'; code: string }
  | { type: 'stateChosen'; code: string | null }
  | ({ type: 'submitted' } & CardForm)

interface AvsCardState {
  readonly step: 'loading' | 'failed' | 'ready'
  readonly isSaving: boolean
  readonly countries: readonly Country[]
  readonly countryCode: string
  readonly stateCode: string | null
  readonly card: CardDetail | null
  /** The card is as the bank knows it. Hands on its security code, which nothing keeps. */
  readonly updated?: OneShot<string>
  readonly error?: OneShot<unknown>
}

/** The states of the country that is chosen; none where it has none. */
export const statesOf = ({ countries, countryCode }: AvsCardState) =>
  countries.find(({ code }) => code === countryCode)?.states ?? []

/** Corrects a stored card's billing address, so that its bank takes the payment. */
export class AvsCardController extends ScreenController<AvsCardEvent, AvsCardState> {
  constructor(
    cards: Pick<Cards, 'fetchCard' | 'updateCard'>,
    countries: Pick<Countries, 'fetchCountries'>,
    id: number,
  ) {
    const empty = { countries: [], countryCode: 'US', stateCode: null, card: null }
    super({ step: 'loading', isSaving: false, ...empty })
    this.handle({
      load: whenIdle(async (_, emit) => {
        emit.with({ step: 'loading' })
        try {
          const [card, served] = await Promise.all([cards.fetchCard(id), countries.fetchCountries()])
          const home = served.find(({ code }) => code === (card.address?.countryCode ?? 'US'))
          const countryCode = (home ?? served[0])?.code ?? 'US'
          const stateCode = (home && card.address?.stateCode) || null
          emit.with({ step: 'ready', card, countries: served, countryCode, stateCode })
        } catch (error) {
          emit.with({ step: 'failed' })
          reportFault(error)
        }
      }),
      // Another country has other states: its menu shows the first.
      countryChosen: ({ code }, emit) => emit.with({ countryCode: code, stateCode: null }),
      stateChosen: ({ code }, emit) => emit.with({ stateCode: code }),
      submitted: whenIdle((form, emit) => this.#save(cards, id, form, emit)),
    })
  }

  async #save(cards: Pick<Cards, 'updateCard'>, id: number, form: CardForm, emit: Emit<AvsCardState>) {
    const { card, countryCode, stateCode } = this.state
    if (!card) return
    emit.with({ isSaving: true })
    const address = new Address({
      addressLine1: form.street,
      addressLine2: form.apartment || null,
      city: form.city,
      stateCode: statesOf(this.state).length ? stateCode : null,
      postalCode: form.postalCode,
      countryCode,
    })
    const { name: nameOnAccount, expiration, cvvCode } = form
    try {
      await cards.updateCard(id, card.with({ nameOnAccount, expiration, cvvCode, address }))
      emit.with({ updated: new OneShot(cvvCode) })
    } catch (error) {
      emit.with({ isSaving: false, error: failureOf(error) })
    }
  }
}

export const avsCardController = new Token<AvsCardController, [cardId: number]>('AvsCardController')
