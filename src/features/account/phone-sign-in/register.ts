import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { arrival } from '../arrival/arrival.ts'
import { registerArrival } from '../arrival/register.ts'
import { countries } from '../phones/countries.ts'
import { registerPhones } from '../phones/register.ts'
import { PhoneLogin } from './phone-login.ts'
import { PhoneSignInController, phoneSignInController } from './phone-sign-in-controller.ts'

export function registerPhoneSignIn(services: ServiceLocator) {
  services.load(registerArrival)
  services.load(registerPhones)
  services.factory(phoneSignInController, () => {
    return new PhoneSignInController({
      login: new PhoneLogin(services.get(apiClient)),
      countries: services.get(countries),
      arrival: services.get(arrival),
      analytics: services.get(analytics),
    })
  })
}
