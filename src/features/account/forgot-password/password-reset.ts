import { Token } from '#core/locator/service-locator.ts'
import { type ApiClient, isRefusal, path } from '#core/network/index.ts'
import { ResetPasswordResponse, SocialLoginError } from '#data/models/account.ts'
import type { Provider } from '../arrival/auth-repository.ts'

type ForgotPasswordStatus = 'success' | 'emailNotFound' | Provider

/** Has the marketplace mail a link to a new password. */
export class PasswordReset {
  constructor(private readonly api: ApiClient) {}

  /** Fails when the marketplace hasn't answered, or couldn't. */
  async request(email: string): Promise<ForgotPasswordStatus> {
    try {
      await this.api.post(path`forgotPassword`, new ResetPasswordResponse({ email }), null, { isRepeatable: true })
      return 'success'
    } catch (error) {
      if (!isRefusal(error)) throw error
      if (error.code !== 403) return 'emailNotFound'
      // The account has no password.
      const provider = error.read(SocialLoginError)?.socialLoginProviderType
      if (!provider) throw error
      return provider === 'google' ? 'Google' : 'Apple'
    }
  }
}

export const passwordReset = new Token<PasswordReset>('PasswordReset')
