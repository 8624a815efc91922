import { Token } from '#core/locator/service-locator.ts'

/** Tells the product-analytics service what customers do. It never fails, and nobody waits for it. */
export interface Analytics {
  trackEvent(name: string, properties?: Readonly<Record<string, unknown>>): void
}

export const analytics = new Token<Analytics>('Analytics')

/** Tells the services that measure marketing what came of it. It never fails either. */
export interface Conversions {
  /** For the mobile-analytics service, which hears nothing but the name. */
  logAnalyticsEvent(name: string): void
  logAttributionEvent(name: string, values?: Readonly<Record<string, unknown>>): void
}

export const conversions = new Token<Conversions>('Conversions')
