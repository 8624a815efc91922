import type { Lifetime } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import { ApiError } from '#core/network/index.ts'
import type { SignInResult } from '#data/models/account.ts'
import type { AuthRepository, Provider } from '../arrival/auth-repository.ts'
import type { IdentityProviderClient } from './identity-provider-client.ts'

/** Signs a customer in with a Google or an Apple account. One that the marketplace doesn't know yet is created. */
export class SocialSignInService {
  constructor(
    private readonly identityProvider: Pick<IdentityProviderClient, 'authorize'>,
    private readonly auth: AuthRepository,
    private readonly logger: AppLogger,
  ) {}

  /**
   * Has to be called within a tap. Answers with null when the customer has left the provider's page, or the one that they
   * came from: by now they may be in by another way. Fails with a `LoginRefusedError` when their e-mail belongs to another
   * kind of account.
   */
  async signIn(provider: Provider, from: Pick<Lifetime, 'isClosed'>): Promise<SignInResult | null> {
    const token = await this.#authorize(provider)
    return token === null || from.isClosed ? null : this.auth.loginWithIdToken(token)
  }

  async #authorize(provider: Provider) {
    try {
      const token = await this.identityProvider.authorize(provider)
      if (token === null) this.logger.info('User cancelled social auth flow!')
      return token
    } catch (error) {
      if (!(error instanceof ApiError)) this.logger.error(`Error: ${(error as Error).message}`)
      throw error
    }
  }
}

export const socialSignInService = new Token<SocialSignInService>('SocialSignInService')
