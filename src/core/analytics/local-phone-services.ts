import { localPlugin } from '#core/platform/local-plugin.ts'
import type { PhoneServices } from './phone-services.ts'

export const localPhoneServices = (address: string): PhoneServices => ({
  areStarted: false,
  recorder: localPlugin(`${address}session-recording`),
  fraudDetection: localPlugin(`${address}fraud-detection`),
  attribution: localPlugin(`${address}attribution`),
  mobileAnalytics: localPlugin(`${address}mobile-analytics`),
  trackingConsent: { ask: async () => ({ isGiven: true }), advertisingId: async () => ({ id: '' }) },
})
