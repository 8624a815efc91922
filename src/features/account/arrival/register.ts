import { analytics, customerReports } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { apiClient } from '#core/network/index.ts'
import { importInReach } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { deepLinkRouter } from '#features/links/index.ts'
import { agreementRequest } from '../session/agreement-request.ts'
import { logOut } from '../session/log-out.ts'
import { userAgreements } from '../session/user-agreements.ts'
import { Arrival, arrival } from './arrival.ts'
import { AuthRepository, authRepository } from './auth-repository.ts'

export function registerArrival(services: ServiceLocator) {
  // Whoever signs in needs them with the tap.
  void importInReach(() => import('#core/network/login-signature.ts'))
  void importInReach(() => import('#ui/dialogs/user-agreement-view.tsx'))
  services.load(registerCustomerServices)
  services.lazySingleton(authRepository, () => new AuthRepository(services.get(apiClient)))
  services.factory(arrival, () => {
    return new Arrival({
      store: services.get(securedStore),
      accounts: services.get(userAccounts),
      user: services.get(storedUser),
      agreements: services.get(userAgreements),
      agreementRequest: services.get(agreementRequest),
      logOut: services.get(logOut),
      links: services.get(deepLinkRouter),
      attention: services.get(accountAttentionController),
      reports: services.get(customerReports),
      analytics: services.get(analytics),
      logger: services.get(appLogger),
    })
  })
}
