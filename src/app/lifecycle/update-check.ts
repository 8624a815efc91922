import type { AppLogger } from '#core/logger/app-logger.ts'
import { type ApiClient, path } from '#core/network/index.ts'
import type { Phone } from '#core/platform/index.ts'
import { MobileAppUpdate } from '#data/models/app-reports.ts'

/** Asks the marketplace whether this version of the app may still be used. */
export class UpdateCheck {
  constructor(
    private readonly api: ApiClient,
    private readonly phone: Phone,
    private readonly logger: AppLogger,
  ) {}

  /** Whatever goes wrong here keeps nobody from using the app. */
  async mustUpgradeNow(): Promise<boolean> {
    const platform = this.phone.name === 'ios' ? 'ios' : 'android'
    try {
      const { version } = await this.phone.appInfo()
      const reply = await this.api.get(path`mobile-app/consumer-${platform}/${version}/update`, MobileAppUpdate)
      return reply.updateVersion.upgradeType === 'forceUpgradeNow'
    } catch (error) {
      this.logger.error(`The update check failed: ${error}`)
      return false
    }
  }
}
