import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { BestMatchController, bestMatchController } from './best-match-controller.ts'
import { BestMatchRepository, bestMatchRepository } from './best-match-repository.ts'

export function registerBestMatch(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(bestMatchRepository, () => {
    return new BestMatchRepository(services.get(apiClient), services.get(storedUser))
  })
  services.factory(bestMatchController, () => {
    return new BestMatchController({
      repository: services.get(bestMatchRepository),
      user: services.get(storedUser),
      accounts: services.get(userAccounts),
      analytics: services.get(analytics),
    })
  })
}
