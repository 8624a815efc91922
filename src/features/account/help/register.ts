import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { openOutside, phone } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { HelpAndFeedbackController, helpAndFeedbackController } from './help-and-feedback-controller.ts'

export const registerHelp = (services: ServiceLocator) =>
  services.factory(helpAndFeedbackController, () => {
    return new HelpAndFeedbackController({
      analytics: services.get(analytics),
      user: services.get(storedUser),
      phone,
      address: services.get(appConfig).links.contactCSViaEmail,
      open: openOutside,
    })
  })
