import { localPlugin } from './local-plugin.ts'
import type { PaymentPlugins } from './payment-plugins.ts'

export const localPaymentPlugins = (address: string): PaymentPlugins => ({
  wallet: localPlugin(`${address}wallet`),
  cardScanner: localPlugin(`${address}card-scanner`),
  hasCardScanner: async () => true,
  fingerprint: localPlugin(`${address}device-fingerprint`),
  risk: localPlugin(`${address}payment-risk`),
})
