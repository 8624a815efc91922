import type { Analytics } from '#core/analytics/index.ts'
import { type OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import type { MethodChanges } from '../methods/method-changes.ts'

type EditPayPalEvent = { type: 'accountDeleted' | 'madeDefault' }

interface EditPayPalAccountState {
  readonly isLoading: boolean
  readonly isSwitchOn: boolean
  readonly navigateBack?: OneShot<true>
  readonly showError?: OneShot<unknown>
}

/** Keeps a stored PayPal account in order. Whatever has worked closes the page. */
export class EditPayPalController extends ScreenController<EditPayPalEvent, EditPayPalAccountState> {
  constructor(changes: Pick<MethodChanges, 'remove' | 'makeDefault'>, analytics: Analytics, id: number) {
    super({ isLoading: false, isSwitchOn: false })
    const change = whenIdle<EditPayPalEvent, EditPayPalAccountState>(async ({ type }, emit) => {
      const isDeleted = type === 'accountDeleted'
      if (isDeleted) analytics.trackEvent('Delete PayPal Account Clicked')
      emit.with({ isLoading: true, isSwitchOn: !isDeleted })
      try {
        await (isDeleted ? changes.remove(id) : changes.makeDefault(id))
        emit.with({ navigateBack: signal() })
      } catch (error) {
        emit.with({ isLoading: false, isSwitchOn: false, showError: failureOf(error) })
      }
    })
    this.handle({ accountDeleted: change, madeDefault: change })
  }
}

export const editPayPalController = new Token<EditPayPalController, [id: number]>('EditPayPalController')
