import { OneShot, ScreenController, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { failureOf } from '#core/network/index.ts'
import type { ConversationRequestRepository } from './conversation-request-repository.ts'

interface ExtendWaitTimeState {
  readonly isLoading: boolean
  /** Which request waits longer, or less long, by now. */
  readonly succeeded?: OneShot<number>
  readonly failure?: OneShot<unknown>
}

/** Lets a request wait longer, or less long. */
export class ExtendWaitTimeController extends ScreenController<
  { type: 'extend'; requestId: number; hours: number },
  ExtendWaitTimeState
> {
  constructor(requests: ConversationRequestRepository) {
    super({ isLoading: false })
    this.handle({
      extend: whenIdle(async ({ requestId, hours }, emit) => {
        emit.with({ isLoading: true })
        try {
          await requests.extendConversationRequest(requestId, hours)
          emit.with({ isLoading: false, succeeded: new OneShot(requestId) })
        } catch (error) {
          emit.with({ isLoading: false, failure: failureOf(error) })
        }
      }),
    })
  }
}

export const extendWaitTimeController = new Token<ExtendWaitTimeController>('ExtendWaitTimeController')
