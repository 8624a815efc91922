import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { tellAnywhere } from '#ui/dialogs/index.ts'
import { UpdateAccountController, updateAccountController } from './update-account-controller.ts'

export function registerPersonalInfo(services: ServiceLocator) {
  services.load(registerPhones)
  services.factory(updateAccountController, () => {
    return new UpdateAccountController({
      user: services.get(storedUser),
      accounts: services.get(userAccounts),
      phones: services.get(phones),
      showFailure: tellAnywhere('Your account couldn’t be updated. Please try again.'),
    })
  })
}
