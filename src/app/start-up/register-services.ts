import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { registerAccountServices } from './registrations/account-services.ts'
import { registerAppServices } from './registrations/app-services.ts'
import { registerCoreServices } from './registrations/core-services.ts'
import type { Ready } from './registrations/ready.ts'

/** Makes known how the app's services are made. What only a feature's screens need is registered by them. */
export function registerServices(services: ServiceLocator, ready: Ready) {
  for (const register of [registerCoreServices, registerAccountServices, registerAppServices]) register(services, ready)
}
