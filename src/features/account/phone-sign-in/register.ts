import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { arrival } from '../arrival/arrival.ts'
import { authRepository } from '../arrival/auth-repository.ts'
import { registerArrival } from '../arrival/register.ts'
import { PhoneSignInController, phoneSignInController } from './phone-sign-in-controller.ts'

export function registerPhoneSignIn(services: ServiceLocator) {
  services.load(registerArrival)
  services.factory(phoneSignInController, () => {
    return new PhoneSignInController({
      auth: services.get(authRepository),
      arrival: services.get(arrival),
      analytics: services.get(analytics),
    })
  })
}
