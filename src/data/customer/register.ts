import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { phonePayments } from '#core/platform/index.ts'
import { securedStore } from '#core/storage/index.ts'
import { clock } from '#core/timing/index.ts'
import { appConfig } from '#data/configuration.ts'
import { registerStoredUser, storedUser } from '#data/customer/stored-user.ts'
import { CustomerBalance, customerBalance } from './customer-balance.ts'
import { LoyaltyProgramme, loyalty } from './loyalty-programme.ts'
import { Offers, offers } from './offers.ts'
import { PaymentMethods, paymentMethods } from './payment-methods.ts'
import { UserAccounts, userAccounts } from './user-accounts.ts'

export function registerCustomerServices(services: ServiceLocator) {
  services.load(registerStoredUser)
  services.lazySingleton(userAccounts, () => new UserAccounts(services.get(apiClient)))
  services.lazySingleton(customerBalance, () => new CustomerBalance(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(paymentMethods, () => {
    const { applePay } = services.get(appConfig).walletPaymentsConfig
    const { wallet } = services.get(phonePayments)
    return new PaymentMethods(services.get(apiClient), services.get(storedUser), wallet, applePay)
  })
  services.lazySingleton(loyalty, () => new LoyaltyProgramme(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(offers, () => {
    return new Offers(
      services.get(apiClient),
      services.get(storedUser),
      services.get(securedStore),
      services.get(clock),
    )
  })
}
