import { Capacitor, registerPlugin } from '@capacitor/core'
import type {
  CardScannerPlugin,
  FingerprintPlugin,
  PaymentPlugins,
  PaymentRiskPlugin,
  WalletPlugin,
} from './payment-plugins.ts'

const wallet = registerPlugin<WalletPlugin>('PhoneWallet')
// Nobody publishes these for this kind of app: whoever has the services' own kits adds them to the Android and iOS
// projects. Until then each call fails, and payments do without them as far as they can.
const cardScanner = registerPlugin<CardScannerPlugin>('CardScanner')
const fingerprint = registerPlugin<FingerprintPlugin>('fraudforce/device_fingerprint')

/** The marketplace takes the wallet of iPhones only. */
const noWallet: WalletPlugin = {
  userCanPay: async () => ({ canPay: false }),
  pay: async () => ({}),
  finish: async () => {},
}

export const nativePaymentPlugins = (platform: 'android' | 'ios', packageName: string): PaymentPlugins => ({
  wallet: platform === 'ios' ? wallet : noWallet,
  cardScanner,
  hasCardScanner: async () => Capacitor.isPluginAvailable('CardScanner'),
  fingerprint,
  risk: registerPlugin<PaymentRiskPlugin>(`${packageName}/risk`),
})
