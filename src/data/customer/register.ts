import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient, geoIpClient } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { Countries, countries } from '#data/customer/countries.ts'
import { Phones, phones } from '#data/customer/phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { Offers, offers } from './offers.ts'

export function registerCustomerServices(services: ServiceLocator) {
  services.lazySingleton(offers, () => new Offers(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(countries, () => new Countries(services.get(apiClient), services.get(geoIpClient)))
  services.lazySingleton(phones, () => {
    return new Phones(services.get(apiClient), services.get(securedStore), services.get(storedUser))
  })
}
