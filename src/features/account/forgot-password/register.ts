import { analytics } from '#core/analytics/index.ts'
import type { ServiceLocator } from '#core/locator/service-locator.ts'
import { apiClient } from '#core/network/index.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { ForgotPasswordController, forgotPasswordController } from './forgot-password-controller.ts'
import { PasswordReset, passwordReset } from './password-reset.ts'
import { PasswordResetController, passwordResetController } from './password-reset-controller.ts'

export function registerPasswordReset(services: ServiceLocator) {
  services.lazySingleton(passwordReset, () => new PasswordReset(services.get(apiClient)))
  services.factory(forgotPasswordController, (email) => {
    return new ForgotPasswordController(services.get(passwordReset), email)
  })
  services.factory(passwordResetController, () => {
    return new PasswordResetController(services.get(passwordReset), services.get(storedUser), services.get(analytics))
  })
}
