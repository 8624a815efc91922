import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { userAccounts } from '#data/customer/user-accounts.ts'
import { arrival } from '../arrival/arrival.ts'
import { registerArrival } from '../arrival/register.ts'
import { CreatePasswordController, createPasswordController } from './create-password-controller.ts'

export function registerCreatePassword(services: ServiceLocator) {
  services.load(registerArrival)
  services.factory(createPasswordController, (userId, phoneNumber) => {
    const accounts = services.get(userAccounts)
    return new CreatePasswordController({ accounts, arrival: services.get(arrival) }, userId, phoneNumber)
  })
}
