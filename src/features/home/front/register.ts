import { analytics, reports } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, connectivityWatcher } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock, traffic } from '#core/timing/index.ts'
import { appConfig, marketingCampaigns } from '#data/configuration.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { offers } from '#data/customer/offers.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import {
  availabilityChannelManager,
  campaigns,
  favorites,
  listings,
  registerAdvisorsServices,
  storedFilters,
} from '#features/advisors/index.ts'
import { HomeController } from './home-controller.ts'
import { SharedHome, sharedHome } from './shared-home.ts'
import { Streaks } from './streaks.ts'

export function registerHome(services: ServiceLocator) {
  services.load(registerAdvisorsServices)
  services.lazySingleton(sharedHome, () => {
    const user = services.get(storedUser)
    const all = {
      user,
      accounts: services.get(userAccounts),
      store: services.get(securedStore),
      balance: services.get(customerBalance),
      loyalty: services.get(loyalty),
      streaks: new Streaks(services.get(apiClient), user),
      payment: services.get(paymentMethods),
      offers: services.get(offers),
      favorites: services.get(favorites),
      listings: services.get(listings),
      campaigns: services.get(campaigns),
      filters: services.get(storedFilters),
      channels: services.get(availabilityChannelManager),
      running: services.get(marketingCampaigns),
      config: services.get(appConfig),
      analytics: services.get(analytics),
      recording: services.get(reports),
      network: services.get(connectivityWatcher),
      platform: phone.name,
      clock: services.get(clock),
      calm: () => traffic.calm(),
    }
    return new SharedHome(user, () => new HomeController(all))
  })
}
