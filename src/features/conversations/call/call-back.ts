import type { Analytics, Conversions } from '#core/analytics/index.ts'
import type { PlatformName } from '#core/platform/index.ts'
import { CallSource } from '#data/models/calls-and-arranged-chats.ts'
import { webTrackOf } from '#data/models/chat-session.ts'
import type { Listing } from '#data/models/listing.ts'
import { isNewNumber, type PhoneEntry } from '#ui/fields/phone-entry.ts'
import type { CustomerPhone } from '../phone/customer-phone.ts'
import type { CallRepository } from './call-repository.ts'

export interface CallServices {
  readonly calls: CallRepository
  readonly customerPhone: CustomerPhone
  readonly analytics: Analytics
  readonly conversions: Conversions
  readonly platform: PlatformName
}

/** Has the customer called on the number that they have typed, which is theirs from then on. */
export async function callBack(services: CallServices, listing: Listing, entry: PhoneEntry, webtrackId: string) {
  const { calls, customerPhone, analytics, conversions, platform } = services
  const reportFailure = () =>
    analytics.trackEvent('Call Initiate Failed', {
      platform: platform === 'ios' ? 'ios' : 'android',
      country: entry.typed!.countryCode,
    })
  try {
    const onFile = entry.onFile === undefined ? await customerPhone.fetch() : entry.onFile
    let phone: PhoneEntry = { ...entry, onFile }
    if (isNewNumber(phone)) phone = await customerPhone.save(phone, onFile?.isSmsNotificationEnabled ?? false)
    const source = /^\d+$/.test(webtrackId) ? webtrackId : webTrackOf(CallSource.of('other'), platform)
    const isAdvisorFree = !phone.refusal && (await calls.placeCall(listing.id, phone.typed!, Number(source)))
    if (isAdvisorFree) conversions.logAnalyticsEvent('c_call_initiated')
    else reportFailure()
    if (!isAdvisorFree && !phone.refusal) analytics.trackEvent('Call Setup - Confirmation Viewed')
    return { phone, isAdvisorFree }
  } catch (error) {
    reportFailure()
    throw error
  }
}
