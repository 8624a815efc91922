import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { ConversationRequestRepository } from './conversation-request-repository.ts'

interface ExtendWaitTimeState {
  readonly isLoading: boolean
  /** Which request waits longer, or less long, by now. */
  readonly succeeded?: OneShot<number>
}

/** Lets a request wait longer, or less long. */
export class ExtendWaitTimeController extends ScreenController<
  { type: 'extend'; requestId: number; hours: number },
  ExtendWaitTimeState
> {
  /** `showFailure` is heard also by a customer who has left the page. */
  constructor(requests: ConversationRequestRepository, showFailure: (error: unknown) => void) {
    super({ isLoading: false })
    this.handle({
      extend: whenIdle(async ({ requestId, hours }, emit) => {
        emit.with({ isLoading: true })
        try {
          await requests.extendConversationRequest(requestId, hours)
          emit.with({ isLoading: false, succeeded: new OneShot(requestId) })
        } catch (error) {
          emit.with({ isLoading: false })
          showFailure(error)
          reportFault(error)
        }
      }),
    })
  }
}

export const extendWaitTimeController = new Token<ExtendWaitTimeController>('ExtendWaitTimeController')
