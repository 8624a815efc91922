import { analytics, conversions, customerReports } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { phone } from '#core/platform/index.ts'
import { offers } from '#data/customer/offers.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { arrival } from '../arrival/arrival.ts'
import { authRepository } from '../arrival/auth-repository.ts'
import { registerArrival } from '../arrival/register.ts'
import { registerProviderSignIn } from '../provider/register.ts'
import { socialSignInService } from '../provider/social-sign-in-service.ts'
import { userAgreements } from '../session/user-agreements.ts'
import { RegistrationController, registrationController } from './registration-controller.ts'
import { RegistrationReports } from './registration-reports.ts'

export function registerRegistration(services: ServiceLocator) {
  services.load(registerArrival)
  services.load(registerProviderSignIn)
  services.load(registerCustomerServices)
  services.factory(registrationController, () => {
    return new RegistrationController({
      auth: services.get(authRepository),
      accounts: services.get(userAccounts),
      social: services.get(socialSignInService),
      arrival: services.get(arrival),
      agreements: services.get(userAgreements),
      customerReports: services.get(customerReports),
      registrationReports: new RegistrationReports(
        services.get(offers),
        services.get(analytics),
        services.get(conversions),
        phone.name,
      ),
      analytics: services.get(analytics),
      platform: phone.name,
    })
  })
}
