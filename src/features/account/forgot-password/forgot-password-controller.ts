import { type Clock, OneShot, ScreenController, signal, whenIdle } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import { reportFault } from '#core/network/index.ts'
import type { Provider } from '../arrival/auth-repository.ts'
import { networkAdvice } from '../arrival/sign-in-messages.ts'
import type { PasswordReset } from './password-reset.ts'

type ForgotPasswordEvent =
  | { type: 'opened' }
  | { type: 'forgotPasswordEmailChanged'; text: string }
  | { type: 'forgotPasswordSubmitted'; text: string }

interface ForgotPasswordState {
  readonly isEmailValidState: boolean
  readonly isLoadingState: boolean
  readonly emailErrorText?: string
  /** The mail is on its way. */
  readonly successState?: OneShot<true>
  /** With what the customer can do about it, if anything. */
  readonly generalErrorState?: OneShot<string | undefined>
  /** The account has no password: it signs in with this provider. */
  readonly forgotPasswordStatus?: OneShot<Provider>
}

/** The account exists already, and the marketplace knows it: here an address only has to look like one. */
const isEmail = (text: string) => /^\S+@\S+\.\S+$/.test(text)

export class ForgotPasswordController extends ScreenController<ForgotPasswordEvent, ForgotPasswordState> {
  constructor(reset: PasswordReset, email = '', clock?: Clock) {
    super({ isEmailValidState: false, isLoadingState: false }, clock)
    this.handle({
      opened: () => this.add({ type: 'forgotPasswordEmailChanged', text: email }),
      forgotPasswordEmailChanged: ({ text }, emit) => {
        if (!text) return emit.with({ isEmailValidState: false })
        const isValid = isEmail(text)
        const emailErrorText = isValid ? undefined : 'Please enter a valid email address'
        emit.with({ isEmailValidState: isValid, emailErrorText })
      },
      forgotPasswordSubmitted: whenIdle(async ({ text }, emit) => {
        if (!isEmail(text)) return
        emit.with({ isLoadingState: true, emailErrorText: undefined })
        const outcome = await this.#request(reset, text)
        emit.with({ isLoadingState: false, ...outcome })
      }),
    })
  }

  async #request(reset: PasswordReset, email: string): Promise<Partial<ForgotPasswordState>> {
    try {
      const status = await reset.request(email)
      if (status === 'success') return { successState: signal() }
      if (status === 'emailNotFound') return { emailErrorText: 'Email not found. Please check and try again.' }
      return { forgotPasswordStatus: new OneShot(status) }
    } catch (error) {
      reportFault(error)
      return { generalErrorState: new OneShot(networkAdvice(error)) }
    }
  }
}

export const forgotPasswordController = new Token<ForgotPasswordController, [email: string]>('ForgotPasswordController')
