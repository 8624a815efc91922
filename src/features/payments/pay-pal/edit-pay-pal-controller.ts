import type { Analytics } from '#core/analytics/index.ts'
import { type OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { MethodChanges } from '../methods/method-changes.ts'

type EditPayPalEvent = { type: 'accountDeleted' | 'madeDefault' }

interface EditPayPalAccountState {
  readonly isLoading: boolean
  readonly isSwitchOn: boolean
  readonly navigateBack?: OneShot<true>
}

/** Keeps a stored PayPal account in order. Whatever has worked closes the page. */
export class EditPayPalController extends ScreenController<EditPayPalEvent, EditPayPalAccountState> {
  /** `showFailure` is heard also by a customer who has left the page. */
  constructor(
    changes: Pick<MethodChanges, 'remove' | 'makeDefault'>,
    analytics: Analytics,
    showFailure: (error: unknown) => void,
    id: number,
  ) {
    super({ isLoading: false, isSwitchOn: false })
    const change = whenIdle<EditPayPalEvent, EditPayPalAccountState>(async ({ type }, emit) => {
      const isDeleted = type === 'accountDeleted'
      if (isDeleted) analytics.trackEvent('Delete PayPal Account Clicked')
      emit.with({ isLoading: true, isSwitchOn: !isDeleted })
      try {
        await (isDeleted ? changes.remove(id) : changes.makeDefault(id))
        emit.with({ navigateBack: signal() })
      } catch (error) {
        emit.with({ isLoading: false, isSwitchOn: false })
        showFailure(error)
        reportFault(error)
      }
    })
    this.handle({ accountDeleted: change, madeDefault: change })
  }
}

export const editPayPalController = new Token<EditPayPalController, [id: number]>('EditPayPalController')
