import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { arrival } from '../arrival/arrival.ts'
import { authRepository } from '../arrival/auth-repository.ts'
import { registerArrival } from '../arrival/register.ts'
import { registerProviderSignIn } from '../provider/register.ts'
import { socialSignInService } from '../provider/social-sign-in-service.ts'
import { SignInController, signInController } from './sign-in-controller.ts'

export function registerSignIn(services: ServiceLocator) {
  services.load(registerArrival)
  services.load(registerProviderSignIn)
  services.factory(signInController, (email) => {
    const parts = {
      auth: services.get(authRepository),
      social: services.get(socialSignInService),
      arrival: services.get(arrival),
      analytics: services.get(analytics),
      logger: services.get(appLogger),
    }
    return new SignInController(parts, email)
  })
}
