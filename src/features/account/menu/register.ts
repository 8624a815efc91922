import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { clock } from '#core/timing/index.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { inbox, registerMessageServices } from '#features/messages/index.ts'
import { logOut } from '../session/log-out.ts'
import {
  AccountPageController,
  AccountPageMemory,
  accountPageController,
  accountPageMemory,
} from './account-page-controller.ts'

export function registerAccountPage(services: ServiceLocator) {
  services.load(registerMessageServices)
  services.load(registerPhones)
  services.lazySingleton(accountPageMemory, () => new AccountPageMemory())
  services.factory(accountPageController, (logOutFailed) => {
    return new AccountPageController(
      {
        memory: services.get(accountPageMemory),
        user: services.get(storedUser),
        accounts: services.get(userAccounts),
        phones: services.get(phones),
        balance: services.get(customerBalance),
        loyalty: services.get(loyalty),
        payment: services.get(paymentMethods),
        inbox: services.get(inbox),
        logOut: services.get(logOut),
        analytics: services.get(analytics),
        clock: services.get(clock),
      },
      logOutFailed,
    )
  })
}
