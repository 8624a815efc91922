import type { Analytics } from '#core/analytics/index.ts'
import { type Clock, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { StoredUser } from '#data/customer/stored-user.ts'
import type { Provider } from '../arrival/auth-repository.ts'
import { networkAdvice } from '../arrival/sign-in-messages.ts'
import type { PasswordReset } from './password-reset.ts'

type PasswordResetEvent = { type: 'opened' } | { type: 'sendPasswordReset' }

interface PasswordResetState {
  /** Of the customer who is signed in. */
  readonly email: string
  readonly isSending: boolean
  readonly sent?: OneShot<true>
  /** The account signs in with this provider. */
  readonly passwordless?: OneShot<Provider>
  /** With what the customer can do about it, if anything. */
  readonly failed?: OneShot<string | undefined>
}

/** Has a link to a new password mailed to the customer who is signed in. */
export class PasswordResetController extends ScreenController<PasswordResetEvent, PasswordResetState> {
  constructor(reset: PasswordReset, user: StoredUser, analytics: Analytics, clock?: Clock) {
    super({ email: '', isSending: false }, clock)
    const send = async (): Promise<Partial<PasswordResetState>> => {
      try {
        const status = await reset.request(this.state.email)
        if (status === 'emailNotFound') return { failed: new OneShot(undefined) }
        if (status !== 'success') return { passwordless: new OneShot(status) }
        analytics.trackEvent('Password Reset Sent')
        return { sent: signal() }
      } catch (error) {
        reportFault(error)
        return { failed: new OneShot(networkAdvice(error)) }
      }
    }
    this.handle({
      opened: async (_, emit) => emit.with({ email: (await user.getStoredUser())?.email ?? '' }),
      sendPasswordReset: whenIdle(async (_, emit) => {
        emit.with({ isSending: true })
        const outcome = await send()
        emit.with({ isSending: false, ...outcome })
      }),
    })
  }
}

export const passwordResetController = new Token<PasswordResetController>('PasswordResetController')
