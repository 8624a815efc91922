import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { appConfig } from '#data/configuration.ts'
import { storedUser } from '#features/account/index.ts'
import { Favorites, favorites } from './listings/favorites.ts'
import { Listings, listings } from './listings/listings.ts'
import { Offers, offers } from './listings/offers.ts'
import { StoredFilters, storedFilters } from './listings/stored-filters.ts'

export function registerAdvisorsServices(services: ServiceLocator) {
  services.lazySingleton(listings, () => new Listings(services.get(apiClient), phone.name))
  services.lazySingleton(favorites, () => new Favorites(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(offers, () => new Offers(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(storedFilters, () => {
    return new StoredFilters(services.get(apiClient), services.get(securedStore), services.get(appConfig).sortOptions)
  })
}
