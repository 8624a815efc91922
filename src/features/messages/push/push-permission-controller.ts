import { OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { PushPrompt } from './push-prompt.ts'

interface PushPermissionState {
  /** Null until it is known whether to ask at all. */
  readonly declineText: 'NOT NOW' | "DON'T ASK AGAIN" | null
  /** The phone asks the customer. */
  readonly isAsking: boolean
  readonly failed: OneShot<unknown> | null
  readonly done: OneShot<true> | null
}

type PushPermissionEvent = { type: 'opened' } | { type: 'enableNotifications'; enable: boolean }

/** The page before the phone's own question. It closes as soon as there is an answer. */
export class PushPermissionController extends ScreenController<PushPermissionEvent, PushPermissionState> {
  constructor(prompt: PushPrompt) {
    super({ declineText: null, isAsking: false, failed: null, done: null })
    this.handle({
      opened: async (_, emit) => {
        const { shouldShow, isLastTime } = await prompt.open().catch(() => ({ shouldShow: true, isLastTime: false }))
        if (shouldShow) emit.with({ declineText: isLastTime ? "DON'T ASK AGAIN" : 'NOT NOW' })
        else emit.with({ done: signal() })
      },
      enableNotifications: whenIdle(async ({ enable }, emit) => {
        if (!enable) {
          prompt.decline()
          return emit.with({ done: signal() })
        }
        emit.with({ isAsking: true })
        try {
          await prompt.enableNotifications()
          emit.with({ done: signal() })
        } catch (error) {
          emit.with({ isAsking: false, failed: new OneShot(error) })
        }
      }),
    })
  }
}

export const pushPermissionController = new Token<PushPermissionController>('PushPermissionController')
