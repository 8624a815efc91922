import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { clock } from '#core/timing/index.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { Transactions, transactions } from './list/transactions.ts'
import { SessionFeedback, sessionFeedback } from './rating/session-feedback.ts'

export function registerHistoryServices(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(transactions, () => new Transactions(services.get(apiClient), services.get(storedUser)))
  services.lazySingleton(sessionFeedback, () => new SessionFeedback(services.get(apiClient), services.get(clock)))
}
