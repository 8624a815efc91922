import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { offers } from '#data/customer/offers.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import {
  availabilityChannelManager,
  favorites,
  registerAdvisorsServices,
  storedFilters,
} from '#features/advisors/index.ts'
import { bestMatchRepository } from '../best-match/best-match-repository.ts'
import { registerBestMatch } from '../best-match/register.ts'
import { ResultsController, resultsController } from './results-controller.ts'

export function registerResults(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.load(registerBestMatch)
  services.factory(resultsController, (results) => {
    const all = {
      repository: services.get(bestMatchRepository),
      favorites: services.get(favorites),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
      filters: services.get(storedFilters),
      user: services.get(storedUser),
      analytics: services.get(analytics),
    }
    return new ResultsController(all, results)
  })
}
