import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { tellAnywhere } from '#ui/dialogs/index.ts'
import {
  SmsNotificationSettingsController,
  smsNotificationSettingsController,
} from './sms-notification-settings-controller.ts'

export function registerSmsSettings(services: ServiceLocator) {
  services.load(registerPhones)
  services.factory(smsNotificationSettingsController, () => {
    return new SmsNotificationSettingsController({
      phones: services.get(phones),
      analytics: services.get(analytics),
      showFailure: tellAnywhere('Your SMS notifications couldn’t be changed. Please try again.'),
    })
  })
}
