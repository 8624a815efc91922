import { customerReports } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { beginAnew } from '#core/navigation/index.ts'
import { apiClient } from '#core/network/index.ts'
import { phone } from '#core/platform/index.ts'
import { AccountAttentionController, accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import {
  AgreementRequest,
  agreementRequest,
  LogOut,
  logOut,
  UserAgreements,
  userAgreements,
} from '#features/account/index.ts'
import type { Ready } from './ready.ts'

export function registerAccountServices(services: ServiceLocator, { navigation, store, config }: Ready) {
  services.load(registerCustomerServices)
  services.lazySingleton(logOut, () => {
    return new LogOut({
      api: services.get(apiClient),
      user: services.get(storedUser),
      store,
      reports: services.get(customerReports),
      beginAnew: (pages) => beginAnew(navigation, pages),
    })
  })
  services.lazySingleton(accountAttentionController, () => {
    return new AccountAttentionController(
      services.get(apiClient),
      services.get(storedUser),
      services.get(paymentMethods),
    )
  })
  services.lazySingleton(userAgreements, () => new UserAgreements(services.get(apiClient), phone.name))
  services.lazySingleton(
    agreementRequest,
    () => new AgreementRequest(services.get(userAgreements), config.localizedLinks),
  )
}
