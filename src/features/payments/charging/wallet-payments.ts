import type { Clock } from '#core/controller/index.ts'
import { Token } from '#core/locator/service-locator.ts'
import type { AppLogger } from '#core/logger/app-logger.ts'
import type { ApiClient } from '#core/network/index.ts'
import type { PaymentPlugins } from '#core/platform/index.ts'
import { within } from '#core/timing/index.ts'
import { real } from '#core/values/index.ts'
import type { Countries } from '#data/customer/countries.ts'
import { AddFundsPayment, WalletPaymentData, WalletPayRequest, WalletSummaryItem } from '#data/models/top-ups.ts'
import type { DeviceRisk } from './device-risk.ts'

interface Services {
  readonly api: ApiClient
  readonly wallet: PaymentPlugins['wallet']
  readonly settings: unknown
  readonly countries: Pick<Countries, 'detectAddress'>
  readonly risk: Pick<DeviceRisk, 'fingerprint'>
  readonly logger: AppLogger
  readonly clock: Clock
}

/** In ms. A payment doesn't wait any longer for where it comes from. */
const patience = 5_000

/** Pays with the phone's own wallet, whose sheet the customer has to confirm. */
export class WalletPayments {
  constructor(private readonly services: Services) {}

  /** Opens the sheet. Answers with the wallet's leave to charge, or with null when the customer has closed it. */
  async openSheet(amount: number): Promise<WalletPaymentData | null> {
    const { wallet, settings, logger } = this.services
    const item = new WalletSummaryItem({ label: 'Add Funds to Vixo', amount: real.print(amount) })
    try {
      const { token } = await wallet.pay({ settings, items: [item.toJson()] })
      return token ? WalletPaymentData.fromJson(JSON.parse(token)) : null
    } catch (error) {
      if (Object(error).code === 'paymentCanceled') return null
      logger.error(`APPLE PAYMENT FAILED:\n${error}`)
      throw error
    }
  }

  async charge(amount: number, paymentData: WalletPaymentData) {
    const { api, countries, risk, clock } = this.services
    const [clientIp = '', iovationDeviceId] = await Promise.all([
      within(patience, countries.detectAddress(), clock),
      risk.fingerprint().catch(() => ''),
    ])
    const paymentInfo = new AddFundsPayment({ amount, clientIp, iovationDeviceId })
    return api.post('payments/apple-pay/pay', new WalletPayRequest({ paymentInfo, paymentData }))
  }

  /** Tells the sheet what came of the payment; nothing where nobody knows. */
  closeSheet(isPaid?: boolean) {
    const { wallet, logger } = this.services
    wallet.finish({ isPaid }).catch((error) => logger.error(`The wallet's sheet is stuck: ${error}`))
  }
}

export const walletPayments = new Token<WalletPayments>('WalletPayments')
