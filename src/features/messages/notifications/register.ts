import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { registerMessageServices } from '../register.ts'
import { inbox } from './inbox-repository.ts'
import {
  NotificationsAndOffersController,
  notificationsAndOffersController,
} from './notifications-and-offers-controller.ts'

export function registerNotifications(services: ServiceLocator) {
  services.load(registerMessageServices)
  services.factory(notificationsAndOffersController, () => {
    return new NotificationsAndOffersController(services.get(inbox), services.get(analytics))
  })
}
