import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { clock } from '#core/timing/index.ts'
import { listings } from '../listings/listings.ts'
import { SearchAndSuggestionsController, searchController } from './search-controller.ts'

export const registerSearch = (services: ServiceLocator) =>
  services.factory(searchController, () => {
    return new SearchAndSuggestionsController(services.get(listings), services.get(analytics), services.get(clock))
  })
