import { ApiError } from '#core/network/index.ts'
import type { Message } from '#ui/dialogs/index.ts'
import type { Provider } from './auth-repository.ts'

/** For the account that a customer tried to come in with. */
export const providerMessage = (provider: Provider): Message => ({
  title: `Sign In With ${provider}`,
  message: `This ${provider} email is already associated with a Vixo account.`,
  confirmText: `Continue With ${provider}`,
})

export const tooManyAttempts: Message = {
  title: 'Please try again later.',
  message: 'Too many attempts. Please try again in 10 minutes.',
}

export const emailTaken = 'This email is already associated with a Vixo account.'

export const tryLater: Message = { title: 'Something Went Wrong', message: 'Please try again later.' }

export const checkInternet: Message = {
  title: 'Something Went Wrong',
  message: 'Please check your Internet connection and try again.',
}

/** What to do about a failure, if it is the network's. */
export const networkAdvice = (error: unknown) =>
  error instanceof ApiError && !error.response ? checkInternet.message : undefined

/** For a failure that says nothing about the customer's account. */
export const failureMessage = (error: unknown) => (networkAdvice(error) ? checkInternet : tryLater)
