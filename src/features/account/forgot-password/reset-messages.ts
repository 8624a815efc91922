import type { Message } from '#ui/dialogs/index.ts'
import type { Provider } from '../arrival/auth-repository.ts'

export const mailSent: Message = {
  title: 'Reset Password Email Sent',
  message:
    'We sent you an email with instructions to reset your password. If you haven’t received it, please check your spam folder.',
}

/** For an account that signs in with a provider. */
export const noPasswordNeeded = (provider: Provider): Message => ({
  title: `Sign In With ${provider}`,
  message: `No password is needed for your account. You signed up for Vixo using your ${provider} account.`,
})
