import { ApiError } from '#core/network/index.ts'
import type { Message } from '#ui/dialogs/index.ts'
import type { Provider } from '../sign-in/auth-repository.ts'

/** For the account that a customer tried to come in with. */
export const providerMessage = (provider: Provider): Message => ({
  title: `Sign In With ${provider}`,
  message: `This ${provider} email is already associated with a Vixo account.`,
  confirmText: `Continue With ${provider}`,
})

export const emailTaken = 'This email is already associated with a Vixo account.'

/** For a failure that says nothing about the customer's account. */
export const failureMessage = (error: unknown): Message => ({
  title: 'Something Went Wrong',
  message:
    error instanceof ApiError && !error.response
      ? 'Please check your Internet connection and try again.'
      : 'Please try again later.',
})
