import { type Clock, systemClock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { PaymentPlugins } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import type { CheckoutConfig } from '#data/models/app-config.ts'

/** In ms. Phones that don't answer by then won't. */
const patience = 10_000

const environments = ['sandbox', 'qa', 'prod']

/** The names by which the services that look for stolen cards know this device. */
export class DeviceRisk {
  constructor(
    private readonly plugins: Pick<PaymentPlugins, 'fingerprint' | 'risk'>,
    private readonly checkout: CheckoutConfig,
    private readonly logger: AppLogger,
    private readonly clock: Clock = systemClock,
  ) {}

  /** Goes along with every card that is stored. Fails where there is none. */
  async fingerprint(): Promise<string> {
    const found = await within(patience, this.plugins.fingerprint.getBlackbox(), this.clock)
    if (!found?.blackbox) throw new Error('The device has no fingerprint.')
    return found.blackbox
  }

  /** The card processor's name for this visit. Payments go on without one. */
  async sessionId(): Promise<string | null> {
    const { publicKey, environment } = this.checkout
    const known = environments.find((name) => name === environment) ?? 'sandbox'
    const ask = async () => {
      await this.plugins.risk.initializeRisk({ publicKey, environment: known })
      return this.plugins.risk.publishRiskData()
    }
    try {
      return (await within(patience, ask(), this.clock))?.deviceSessionId || null
    } catch (error) {
      this.logger.error(`The card processor can't name this device: ${error}`)
      return null
    }
  }
}

export const deviceRisk = new Token<DeviceRisk>('DeviceRisk')
