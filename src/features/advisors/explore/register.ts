import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { offers } from '#data/customer/offers.ts'
import { ExploreController, exploreController } from './explore-controller.ts'

export const registerExplore = (services: ServiceLocator) =>
  services.factory(exploreController, () => new ExploreController(services.get(offers), services.get(analytics)))
