import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { InboxRepository, inbox } from './notifications/inbox-repository.ts'

export function registerMessageServices(services: ServiceLocator) {
  services.lazySingleton(inbox, () => new InboxRepository())
}
