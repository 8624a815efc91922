import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { accountAttentionController } from '#data/customer/account-attention-controller.ts'
import { phones } from '#data/customer/phones.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import {
  SmsNotificationSettingsController,
  smsNotificationSettingsController,
} from './sms-notification-settings-controller.ts'

export function registerSmsSettings(services: ServiceLocator) {
  services.load(registerPhones)
  services.factory(smsNotificationSettingsController, () => {
    return new SmsNotificationSettingsController({
      user: services.get(storedUser),
      phones: services.get(phones),
      attention: services.get(accountAttentionController),
      analytics: services.get(analytics),
    })
  })
}
