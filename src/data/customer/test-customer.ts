import { readFileSync } from 'node:fs'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { paymentPlugins, phonePayments } from '#core/platform/index.ts'
import { appConfig } from '#data/configuration.ts'
import { AppConfig } from '#data/models/app-config.ts'
import { type AccountAttentionController, accountAttentionController } from './account-attention-controller.ts'
import { registerPhones } from './register-phones.ts'

const config = AppConfig.fromJson(JSON.parse(readFileSync('config/app_config_production.json', 'utf8')))

/** A marketplace whose `services` know the app's configuration and all that belongs to the signed-in customer. */
export function customerMarketplace() {
  const market = new TestMarketplace()
  const { services } = market
  services.lazySingleton(appConfig, () => config)
  services.lazySingleton(phonePayments, () => paymentPlugins('unknown', 'http://localhost/sandbox/phone/', ''))
  services.lazySingleton(accountAttentionController, () => ({ add() {} }) as unknown as AccountAttentionController)
  services.load(registerPhones)
  return market
}
