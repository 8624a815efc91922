import { Token } from '#core/locator/service-locator.ts'

/** Tells the outside services what customers do. It never fails, and nobody waits for it. */
export interface Analytics {
  trackEvent(name: string, properties?: Readonly<Record<string, unknown>>): void
}

export const analytics = new Token<Analytics>('Analytics')
