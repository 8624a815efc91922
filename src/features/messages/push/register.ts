import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { registerMessageServices } from '../register.ts'
import { PushPermissionController, pushPermissionController } from './push-permission-controller.ts'
import { pushPrompt } from './push-prompt.ts'

export function registerPushPermission(services: ServiceLocator) {
  services.load(registerMessageServices)
  services.factory(pushPermissionController, () => new PushPermissionController(services.get(pushPrompt)))
}
