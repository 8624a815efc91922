import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { networkAdvice } from '../arrival/sign-in-messages.ts'
import type { StoredUser } from '../session/stored-user.ts'
import type { PasswordReset } from './password-reset.ts'

export type PasswordResetEvent = { type: 'opened' } | { type: 'sendPasswordReset' }

export interface PasswordResetState {
  /** Of the customer who is signed in. */
  readonly email: string
  readonly isSending: boolean
  readonly sent?: OneShot<true>
  /** With what the customer can do about it, if anything. */
  readonly failed?: OneShot<string | undefined>
}

/** Has a link to a new password mailed to the customer who is signed in. */
export class PasswordResetController extends ScreenController<PasswordResetEvent, PasswordResetState> {
  constructor(reset: PasswordReset, user: StoredUser, analytics: Analytics, clock?: Clock) {
    super({ email: '', isSending: false }, clock)
    this.handle({
      opened: async (_, emit) => emit({ ...this.state, email: (await user.getStoredUser())?.email ?? '' }),
      sendPasswordReset: whenIdle(async (_, emit) => {
        emit({ ...this.state, isSending: true })
        try {
          const isSent = (await reset.request(this.state.email)) === 'success'
          if (isSent) analytics.trackEvent('Password Reset Sent')
          emit({
            ...this.state,
            isSending: false,
            ...(isSent ? { sent: signal() } : { failed: new OneShot(undefined) }),
          })
        } catch (error) {
          emit({ ...this.state, isSending: false, failed: new OneShot(networkAdvice(error)) })
        }
      }),
    })
  }
}

export const passwordResetController = new Token<PasswordResetController>('PasswordResetController')
