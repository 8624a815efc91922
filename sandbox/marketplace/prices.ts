import { firstMinutesOf } from '../advisors/acquaintances.ts'
import type { Advisor } from '../advisors/advisor.ts'
import type { Customer } from './customers.ts'
import type { HeldOffer } from './records.ts'
import { tierOf } from './tiers.ts'

/** What a conversation costs. */
export interface Bill {
  minutes: number
  /** Those among them that cost nothing. */
  freeMinutes: number
  /** For each minute. */
  rate: number
  fee: number
  /** The fee without its reduction, and why there is one. */
  fullFee: number
  reduction: { tier: string; text: string } | null
  total: number
}

const sessionFee = 0.99
/** From so many minutes on a conversation has no fee. */
export const feeThreshold = 10

export const cents = (dollars: number) => Math.round(dollars * 100) / 100

/** Until the first minute that was paid for. */
export const isNewcomer = ({ firstBilledMinuteDate }: Customer) => firstBilledMinuteDate === null

/** The free minutes with one advisor: in the first reading, and those that the advisor gave to this customer. */
export function minutesGivenBy(advisor: Advisor, customer: Customer, now: number): number {
  const given = offersOf(advisor, customer, now).reduce((sum, { reward }) => sum + reward.amount, 0)
  return given + firstMinutesOf(customer, advisor)
}

/** The free minutes that wait for the customer's next conversation with this advisor. */
export const offersOf = (advisor: Advisor, { offers }: Customer, now: number) =>
  offers.filter((offer) => offer.type === 'AdvisorFreeMinutes' && offer.advisor === advisor && isOpen(offer, now))

export const isOpen = (offer: { startsAt: number; endsAt: number; redeemedAt: number | null }, now: number) =>
  offer.redeemedAt === null && offer.startsAt <= now && now < offer.endsAt

/** Whether an offer has been asked for, and comes with the next payment. */
export const isWaiting = (offer: HeldOffer, now: number) => offer.attachedAt !== null && isOpen(offer, now)

/** What so many minutes cost this customer. */
export function priceOf(customer: Customer, advisor: Advisor, minutes: number, now: number): Bill {
  const rate = advisor.pricePerMinute ?? 0
  const promoMinutes = advisor.optedIntoOffers ? customer.promoMinutes : 0
  const freeMinutes = Math.min(minutes, minutesGivenBy(advisor, customer, now) + promoMinutes)
  // Who has got less than a minute pays nothing. Nor is it ever more than a minute costs, or the longer of two
  // conversations could be the cheaper one.
  const fullFee = minutes === 0 ? 0 : Math.min(sessionFee, rate)
  const reduction = reductionFor(customer, minutes)
  const fee = reduction ? 0 : fullFee
  return { minutes, freeMinutes, rate, fee, fullFee, reduction, total: cents((minutes - freeMinutes) * rate + fee) }
}

function reductionFor(customer: Customer, minutes: number): Bill['reduction'] {
  const { key, name } = tierOf(customer)
  if (isNewcomer(customer)) return { tier: key, text: 'No session fee for newcomers' }
  if (key === 'clarity' || key === 'transcend') return { tier: key, text: `Session fee waived for ${name} members` }
  if (minutes >= feeThreshold) return { tier: key, text: `Session fee waived on ${feeThreshold}+ minutes` }
  return null
}

const longestConversation = 24 * 60

/** The whole minutes that so much money pays for. */
export function minutesFor(customer: Customer, advisor: Advisor, funds: number, now: number): number {
  let minutes = 0
  while (minutes < longestConversation && priceOf(customer, advisor, minutes + 1, now).total <= funds) minutes++
  return minutes
}
