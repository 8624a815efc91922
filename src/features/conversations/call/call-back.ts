import type { Analytics, Conversions } from '#core/analytics/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { isNewNumber, type PhoneEntry } from '#data/customer/phone-entry.ts'
import type { Listing } from '#data/models/listing.ts'
import type { CustomerPhone } from '../phone/customer-phone.ts'
import type { CallOutcome, CallRepository } from './call-repository.ts'

export interface CallServices {
  readonly calls: CallRepository
  readonly customerPhone: CustomerPhone
  readonly analytics: Analytics
  readonly conversions: Conversions
  readonly platform: PlatformName
}

/**
 * Has the customer called on the number that they have typed, and answers what has come of it. The number is theirs from then
 * on: `onPhone` hears so, also where no call comes of it, and answers whether they still wait for one. Answers nothing when
 * they don't, or when the marketplace has refused the number.
 */
export async function callBack(
  { calls, customerPhone, analytics, conversions, platform }: CallServices,
  listing: Listing,
  entry: PhoneEntry,
  webtrackId: string,
  onPhone: (phone: PhoneEntry) => boolean,
): Promise<CallOutcome | undefined> {
  const reportFailure = () =>
    analytics.trackEvent('Call Initiate Failed', {
      platform: platform === 'ios' ? 'ios' : 'android',
      country: entry.typed!.countryCode,
    })
  try {
    const getsTexts = entry.onFile?.isSmsNotificationEnabled ?? false
    const phone = isNewNumber(entry) ? await customerPhone.save(entry, getsTexts) : entry
    if (!onPhone(phone)) return
    const outcome = phone.refusal ? undefined : await calls.placeCall(listing.id, phone.typed!, Number(webtrackId))
    if (outcome === 'callPlaced') conversions.logAnalyticsEvent('c_call_initiated')
    else reportFailure()
    if (outcome === 'advisorTaken') analytics.trackEvent('Call Setup - Confirmation Viewed')
    return outcome
  } catch (error) {
    reportFailure()
    throw error
  }
}
