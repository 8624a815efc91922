import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import { offers } from '#data/customer/offers.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { campaigns } from '../listings/campaigns.ts'
import { favorites } from '../listings/favorites.ts'
import { listings } from '../listings/listings.ts'
import { storedFilters } from '../listings/stored-filters.ts'
import { availabilityChannelManager } from '../live/availability-channel-manager.ts'
import { AdvisorListController, advisorListController } from './advisor-list-controller.ts'

export function registerAdvisorList(services: ServiceLocator) {
  services.factory(advisorListController, (list) => {
    const all = {
      listings: services.get(listings),
      favorites: services.get(favorites),
      offers: services.get(offers),
      campaigns: services.get(campaigns),
      filters: services.get(storedFilters),
      channels: services.get(availabilityChannelManager),
      user: services.get(storedUser),
      analytics: services.get(analytics),
      clock: services.get(clock),
      topics: services.get(appConfig).topics,
    }
    return new AdvisorListController(all, list)
  })
}
