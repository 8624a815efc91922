import type { Analytics, Conversions } from '#core/analytics/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import type { Offers } from '#data/customer/offers.ts'

/** Tells those who measure marketing that a visitor has become a customer. */
export class RegistrationReports {
  constructor(
    private readonly offers: Pick<Offers, 'fetchSpecialOffer'>,
    private readonly analytics: Analytics,
    private readonly conversions: Conversions,
    private readonly platform: PlatformName,
  ) {}

  async reportRegistration(userId: number, signUpType?: string | null) {
    const authType = signUpType?.toLowerCase()
    const offer = await this.offers.fetchSpecialOffer()
    this.analytics.trackEvent('User Registered', {
      auth_type: authType && ['email', 'google', 'apple'].includes(authType) ? authType : null,
      user_type: 'consumer',
      associated_offer_description: offer?.tinyDescription ?? null,
    })
    this.conversions.logAnalyticsEvent('c_user_registered')
    const event = this.platform === 'ios' ? 'IOS - New user registered' : 'android - new user registered'
    this.conversions.logAttributionEvent(event, { customer_user_id: userId })
  }
}
