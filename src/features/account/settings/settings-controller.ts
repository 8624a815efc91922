import type { Analytics } from '#core/analytics/index.ts'
import { ScreenController } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'

type SettingsEvent =
  | { type: 'smsNotificationTapped' }
  | { type: 'paymentMethodsTapped' }
  | { type: 'resetPasswordTapped' }
  | { type: 'deleteAccountTapped' }

/** Reports which setting the customer opens. */
export class SettingsController extends ScreenController<SettingsEvent, null> {
  constructor(analytics: Analytics) {
    super(null)
    this.handle({
      smsNotificationTapped: () => analytics.trackEvent('SMS Notification Clicked'),
      paymentMethodsTapped: () => {
        analytics.trackEvent('Payment Methods Clicked')
        analytics.trackEvent('Add Payment Page Viewed', { screen: 'settings' })
      },
      resetPasswordTapped: () => {
        analytics.trackEvent('Reset Password Settings Clicked')
        analytics.trackEvent('Password Reset')
      },
      deleteAccountTapped: () => analytics.trackEvent('Delete Account Clicked'),
    })
  }
}

export const settingsController = new Token<SettingsController>('SettingsController')
