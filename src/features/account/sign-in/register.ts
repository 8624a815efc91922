import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { apiClient } from '#core/network/index.ts'
import { arrival } from '../arrival/arrival.ts'
import { registerArrival } from '../arrival/register.ts'
import { registerProviderSignIn } from '../provider/register.ts'
import { socialSignInService } from '../provider/social-sign-in-service.ts'
import { AuthRepository } from './auth-repository.ts'
import { SignInController, signInController } from './sign-in-controller.ts'

export function registerSignIn(services: ServiceLocator) {
  services.load(registerArrival)
  services.load(registerProviderSignIn)
  services.factory(signInController, () => {
    return new SignInController({
      auth: new AuthRepository(services.get(apiClient)),
      social: services.get(socialSignInService),
      arrival: services.get(arrival),
      analytics: services.get(analytics),
      logger: services.get(appLogger),
    })
  })
}
