import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { accountAttentionController } from './account-attention-controller.ts'
import { countries, registerCountries } from './countries.ts'
import { PhoneCountriesController, phoneCountriesController } from './phone-countries-controller.ts'
import { Phones, phones } from './phones.ts'
import { registerCustomerServices } from './register.ts'
import { storedUser } from './stored-user.ts'

/** The customer's phones, and the countries from which their numbers may come. */
export function registerPhones(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.load(registerCountries)
  services.factory(phoneCountriesController, () => new PhoneCountriesController(services.get(countries)))
  services.lazySingleton(phones, () => {
    return new Phones(services.get(apiClient), services.get(securedStore), services.get(storedUser), (getsTexts) =>
      services.get(accountAttentionController).add({ type: 'phoneSaved', getsTexts }),
    )
  })
}
