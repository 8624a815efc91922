import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { arrival } from '../arrival/arrival.ts'
import { registerArrival } from '../arrival/register.ts'
import { UserAccounts } from '../arrival/user-accounts.ts'
import { CreatePasswordController, createPasswordController } from './create-password-controller.ts'

export function registerCreatePassword(services: ServiceLocator) {
  services.load(registerArrival)
  services.factory(createPasswordController, (userId, phoneNumber) => {
    const accounts = new UserAccounts(services.get(apiClient))
    return new CreatePasswordController({ accounts, arrival: services.get(arrival) }, userId, phoneNumber)
  })
}
