import { formatDateTime } from '#core/values/format-date-time.ts'
import type { DateTime } from '#core/values/index.ts'
import { californiaToday, fromCalifornia, inCalifornia } from '#data/california.ts'
import type { OfferType, UserOffer, UserOfferStatus } from '#data/models/user-offers.ts'

const hour = 3_600_000
const day = 24 * hour

const momentOf = (date: DateTime) => fromCalifornia(date).getTime()
/** As California's calendars have it. */
const dateText = (date: DateTime) => formatDateTime(inCalifornia(fromCalifornia(date)), 'MM/dd/yyyy')

function offerStatus({ endDate, redeemedDate }: UserOffer, now: number): UserOfferStatus {
  if (momentOf(endDate) <= now) return 'expired'
  return redeemedDate ? 'redeemed' : 'active'
}

/** Days of the calendar, however long each of them is. */
const offerCalendarDaysLeft = ({ endDate }: UserOffer, now: number) =>
  (californiaToday(momentOf(endDate)).fields - californiaToday(now).fields) / day

/** Whether an offer says that it counts for many, and not how long an advisor wants to wait. */
const isForMany = ({ type }: UserOffer) => type === 'SystemOffer' || type === 'PromotionCampaign'

/** What the list of these offers says about an offer's end. */
export function offerExpiryText(offer: UserOffer, type: OfferType, now: number): string {
  const status = offerStatus(offer, now)
  // Minutes that are gone before their last day would be told to have expired in the future.
  if (type === 'past' && offer.type === 'AdvisorFreeMinutes' && status !== 'redeemed')
    return status === 'expired' ? `Expired ${dateText(offer.endDate)}` : 'Expired'
  if (type === 'past' && status === 'redeemed') return `Redeemed ${dateText(offer.redeemedDate!)}`
  return status === 'expired' ? 'Expired' : timeLeftText(offer, now)
}

function timeLeftText(offer: UserOffer, now: number) {
  const end = momentOf(offer.endDate)
  const days = isForMany(offer) ? Math.trunc((end - now) / day) : offerCalendarDaysLeft(offer, now)
  if (days < 1) {
    const hourOf = (moment: number) => Math.floor(inCalifornia(moment).fields / hour)
    const hours = hourOf(end) - hourOf(now)
    return hours <= 1 ? 'Expires in 1 hour' : `Expires in ${hours} hours`
  }
  return days === 1 && !isForMany(offer) ? 'Expires in 1 day' : `Expires in ${days} days`
}

/** Whether an offer is over, or so close to it that its card says so in red. */
export const endsSoon = (offer: UserOffer, type: OfferType, now: number) =>
  offerStatus(offer, now) === 'expired' ||
  (type === 'past'
    ? offer.type === 'AdvisorFreeMinutes' && !offer.redeemedDate
    : offerCalendarDaysLeft(offer, now) <= 2)
