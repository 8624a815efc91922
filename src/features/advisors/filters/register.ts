import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { listings } from '../listings/listings.ts'
import { storedFilters } from '../listings/stored-filters.ts'
import { FilterSortController, filterSortController } from './filter-sort-controller.ts'

export const registerFilters = (services: ServiceLocator) =>
  services.factory(filterSortController, (topicId, topicFilters) => {
    const context = {
      filters: services.get(storedFilters),
      listings: services.get(listings),
      user: services.get(storedUser),
      analytics: services.get(analytics),
      clock: services.get(clock),
      defaultRange: services.get(appConfig).filterDefaultPriceRange,
    }
    return new FilterSortController(context, topicId, topicFilters)
  })
