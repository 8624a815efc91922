import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, geoIpClient } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { storedUser } from '../session/stored-user.ts'
import { Countries, countries } from './countries.ts'
import { Phones, phones } from './phones.ts'

export function registerPhones(services: ServiceLocator) {
  services.lazySingleton(countries, () => new Countries(services.get(apiClient), services.get(geoIpClient)))
  services.lazySingleton(phones, () => {
    return new Phones(services.get(apiClient), services.get(securedStore), services.get(storedUser))
  })
}
