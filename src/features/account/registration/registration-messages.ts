import { InvalidReplyError } from '#core/network/index.ts'
import { AccountRefusedError } from '#data/customer/user-accounts.ts'
import type { Message } from '#ui/dialogs/index.ts'
import type { Provider } from '../arrival/auth-repository.ts'
import { checkInternet, emailTaken, providerMessage, tryLater } from '../arrival/sign-in-messages.ts'

/** Why there is no new account, and where the dialog's button leads: nowhere, to signing in, or to a provider. */
export interface RegistrationFailure {
  readonly message: Message
  readonly way?: 'signIn' | Provider
}

const title = 'You Already Have an Account'

export const accountExists: RegistrationFailure = {
  message: { title, message: emailTaken, confirmText: 'Sign In' },
  way: 'signIn',
}

const accountExistsWith = (provider: Provider): RegistrationFailure => ({
  message: { ...providerMessage(provider), title },
  way: provider,
})

const refusals: ReadonlyMap<string, RegistrationFailure> = new Map([
  ['EmailAlreadyInUse', accountExists],
  ['AccountAlreadyRegisteredWithGoogle', accountExistsWith('Google')],
  ['AccountAlreadyRegisteredWithApple', accountExistsWith('Apple')],
])

export function registrationFailure(error: unknown): RegistrationFailure {
  if (error instanceof AccountRefusedError) return refusals.get(error.resultCode) ?? { message: tryLater }
  return { message: error instanceof InvalidReplyError ? tryLater : checkInternet }
}
