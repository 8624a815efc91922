import { analytics, messagingClient } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { phone } from '#core/platform/index.ts'
import { pushService } from '#core/push/push-service.ts'
import { securedStore } from '#core/storage/index.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { registerCustomerServices } from '#data/customer/register.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { AppBadge, appBadge } from './app-badge.ts'
import { InboxRepository, inbox } from './notifications/inbox-repository.ts'
import { MobileInboxController, mobileInboxController } from './notifications/mobile-inbox-controller.ts'
import { PushPrompt, pushPrompt } from './push/push-prompt.ts'

export function registerMessageServices(services: ServiceLocator) {
  services.load(registerCustomerServices)
  services.lazySingleton(inbox, () => new InboxRepository(services.get(messagingClient), services.get(storedUser)))
  services.lazySingleton(appBadge, () => {
    return new AppBadge(
      services.get(pushService),
      services.get(accountAttentionController),
      services.get(inbox),
      services.get(storedUser),
      phone.name,
    )
  })
  services.lazySingleton(pushPrompt, () => {
    return new PushPrompt(
      services.get(securedStore),
      services.get(pushService),
      services.get(loyalty),
      services.get(analytics),
    )
  })
  services.factory(mobileInboxController, () => {
    return new MobileInboxController(services.get(inbox), services.get(analytics))
  })
}
