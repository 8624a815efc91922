import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { appLogger } from '#core/logger/app-logger.ts'
import { ApiClient } from '#core/network/index.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig, serviceSettings } from '#data/configuration.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { HoroscopesDetailController, horoscopesDetailController } from './detail/horoscopes-detail-controller.ts'
import { HoroscopeRepository, horoscopeRepository } from './feed/horoscope-repository.ts'
import { HoroscopesController, horoscopesController } from './home/horoscopes-controller.ts'

export function registerHoroscopes(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(horoscopeRepository, () => {
    // The customers of the app do without a horoscope; who looks after it should know why.
    const report = (error: unknown) => services.get(appLogger).error(`The feed of horoscopes failed: ${error}`)
    const feed = new ApiClient(secured(services.get(appConfig).network.horoscopeBaseURL), { report })
    return new HoroscopeRepository(feed, services.get(serviceSettings).horoscopeAccount)
  })

  const parts = () => ({
    horoscopes: services.get(horoscopeRepository),
    user: services.get(storedUser),
    analytics: services.get(analytics),
    clock: services.get(clock),
  })
  services.lazySingleton(horoscopesController, () => new HoroscopesController(parts()))
  services.factory(horoscopesDetailController, (sign, today) => new HoroscopesDetailController(parts(), sign, today))
}

/** The feed's account travels in the address, so nobody may read it on the way. */
function secured(address: string) {
  const url = new URL(address, location.href)
  if (url.origin !== location.origin) url.protocol = 'https:'
  return url.href
}
