import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, logWriter } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { realTime } from '#core/realtime/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig, marketingCampaigns } from '#data/configuration.ts'
import { offers } from '#data/customer/offers.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { OfferBannerController, offerBannerController } from './banners/offer-banner-controller.ts'
import { ListingCarouselController, listingCarouselController } from './cards/listing-carousel-controller.ts'
import { Campaigns, campaigns } from './listings/campaigns.ts'
import { Favorites, favorites } from './listings/favorites.ts'
import { Listings, listings } from './listings/listings.ts'
import { StoredFilters, storedFilters } from './listings/stored-filters.ts'
import { AvailabilityChannelManager, availabilityChannelManager } from './live/availability-channel-manager.ts'
import { LiveListingController, liveListingController } from './live/live-listing-controller.ts'
import {
  AdvisorHeaderDetailController,
  advisorHeaderDetailController,
} from './summary/advisor-header-detail-controller.ts'

export function registerAdvisorsServices(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(listings, () => new Listings(services.get(apiClient), phone.name, services.get(clock)))
  services.lazySingleton(favorites, () => new Favorites(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(campaigns, () => {
    return new Campaigns(services.get(marketingCampaigns), services.get(listings), services.get(storedUser))
  })
  services.lazySingleton(storedFilters, () => {
    const { sortOptions } = services.get(appConfig)
    return new StoredFilters(services.get(apiClient), services.get(securedStore), sortOptions, services.get(clock))
  })
  services.lazySingleton(availabilityChannelManager, () => {
    return new AvailabilityChannelManager({
      api: services.get(apiClient),
      realTime: services.get(realTime),
      store: services.get(securedStore),
      log: services.get(logWriter),
      clock: services.get(clock),
    })
  })

  services.factory(listingCarouselController, (list) => {
    return new ListingCarouselController(services.get(analytics), services.get(listings), phone.name, list)
  })
  services.factory(liveListingController, (listing) => {
    const all = {
      listings: services.get(listings),
      favorites: services.get(favorites),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
    }
    return new LiveListingController(all, listing)
  })
  services.factory(offerBannerController, () => new OfferBannerController(services.get(offers), services.get(clock)))
  services.factory(advisorHeaderDetailController, (listing) => {
    return new AdvisorHeaderDetailController(services.get(listings), services.get(offers), listing)
  })
}
