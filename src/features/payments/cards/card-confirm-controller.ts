import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import type { Cards } from './cards.ts'

type CardConfirmEvent = { type: 'confirmed'; name: string; cvvCode: string }

interface CardConfirmState {
  readonly isLoading: boolean
  /** The card is confirmed. Hands on its security code, which nothing keeps. */
  readonly success?: OneShot<string>
  readonly error?: OneShot<unknown>
}

/** Lets a customer show that a stored card is theirs: holder and security code go to the marketplace with it. */
export class CardConfirmController extends ScreenController<CardConfirmEvent, CardConfirmState> {
  constructor(cards: Pick<Cards, 'fetchCard' | 'updateCard'>, cardId: number) {
    super({ isLoading: false })
    this.handle({
      confirmed: whenIdle(async ({ name, cvvCode }, emit) => {
        emit.with({ isLoading: true })
        try {
          const card = await cards.fetchCard(cardId)
          await cards.updateCard(cardId, card.with({ nameOnAccount: name, cvvCode }))
          emit.with({ isLoading: false, success: new OneShot(cvvCode) })
        } catch (error) {
          emit.with({ isLoading: false, error: failureOf(error) })
        }
      }),
    })
  }
}

export const cardConfirmController = new Token<CardConfirmController, [cardId: number]>('CardConfirmController')
