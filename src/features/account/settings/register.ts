import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { SettingsController, settingsController } from './settings-controller.ts'

export const registerSettings = (services: ServiceLocator) =>
  services.factory(settingsController, () => new SettingsController(services.get(analytics)))
