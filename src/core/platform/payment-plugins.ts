import { Token } from '#core/locator/service-locator.ts'
import type { PlatformName } from './phone.ts'
import { remember } from './remember.ts'

/** The phone's wallet. Its settings are the service's own, and passed on as they are. */
export interface WalletPlugin {
  userCanPay(options: { settings: unknown }): Promise<{ canPay: boolean }>
  /** Opens the payment sheet. Without a token the customer has closed it. */
  pay(options: { settings: unknown; items: readonly unknown[] }): Promise<{ token?: string }>
  /** The sheet waits to hear what came of the payment. Where nobody knows, it closes without a word. */
  finish(options: { isPaid?: boolean }): Promise<unknown>
}

export interface ScannedCard {
  readonly cardNumber: string
  readonly cardHolderName: string
  readonly expiryDate: string
}

/** Reads a card with the camera. */
export interface CardScannerPlugin {
  /** Without a card the customer has turned back. */
  scan_card(options: Readonly<Record<string, string>>): Promise<{ card?: ScannedCard }>
}

/** Names the device to the service that tells thieves from customers. */
export interface FingerprintPlugin {
  getBlackbox(): Promise<{ blackbox: string }>
}

/** The card processor's check of the device. */
export interface PaymentRiskPlugin {
  initializeRisk(options: { publicKey: string; environment: string }): Promise<unknown>
  publishRiskData(): Promise<{ deviceSessionId?: string }>
}

/** What payments need of a phone. The plug-ins are wrappers around the services' own kits. */
export interface PaymentPlugins {
  readonly wallet: WalletPlugin
  readonly cardScanner: CardScannerPlugin
  hasCardScanner(): Promise<boolean>
  readonly fingerprint: FingerprintPlugin
  readonly risk: PaymentRiskPlugin
}

/**
 * The plug-ins themselves on a phone, loaded with the first call. In a browser each call is posted to `address`, where
 * stand-ins answer.
 */
export function paymentPlugins(platform: PlatformName, address: string, packageName: string): PaymentPlugins {
  const load = remember(async () => {
    if (platform === 'unknown') return (await import('./local-payment-plugins.ts')).localPaymentPlugins(address)
    return (await import('./native-payment-plugins.ts')).nativePaymentPlugins(platform, packageName)
  })
  return {
    wallet: {
      userCanPay: async (options) => (await load()).wallet.userCanPay(options),
      pay: async (options) => (await load()).wallet.pay(options),
      finish: async (options) => (await load()).wallet.finish(options),
    },
    cardScanner: { scan_card: async (options) => (await load()).cardScanner.scan_card(options) },
    hasCardScanner: async () => (await load()).hasCardScanner(),
    fingerprint: { getBlackbox: async () => (await load()).fingerprint.getBlackbox() },
    risk: {
      initializeRisk: async (options) => (await load()).risk.initializeRisk(options),
      publishRiskData: async () => (await load()).risk.publishRiskData(),
    },
  }
}

export const phonePayments = new Token<PaymentPlugins>('PhonePayments')
