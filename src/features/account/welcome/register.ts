import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { securedStore } from '#core/storage/index.ts'
import { GetStartedController, getStartedController } from './get-started-controller.ts'

export const registerWelcome = (services: ServiceLocator) =>
  services.factory(getStartedController, () => {
    return new GetStartedController(services.get(analytics), services.get(securedStore))
  })
