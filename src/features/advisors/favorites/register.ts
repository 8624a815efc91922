import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { connectivityWatcher } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { offers } from '#data/customer/offers.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { favorites } from '../listings/favorites.ts'
import { availabilityChannelManager } from '../live/availability-channel-manager.ts'
import { FavoritesController, favoritesController } from './favorites-controller.ts'

export const registerFavorites = (services: ServiceLocator) =>
  services.factory(favoritesController, () => {
    return new FavoritesController({
      favorites: services.get(favorites),
      offers: services.get(offers),
      channels: services.get(availabilityChannelManager),
      user: services.get(storedUser),
      store: services.get(securedStore),
      analytics: services.get(analytics),
      network: services.get(connectivityWatcher),
      clock: services.get(clock),
    })
  })
