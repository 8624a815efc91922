import { day } from '../clock.ts'
import { type Customer, newcomersMinutes } from './customers.ts'
import { isNewcomer, isOpen } from './prices.ts'
import type { HeldOffer } from './records.ts'

/** The offers that banners ask a customer to redeem, by how one comes to them. A person chooses on `/sandbox`. */
const kinds = {
  'for a payment': {
    title: 'Add $20, get $5 more',
    description: 'Tap “Redeem Now” first, then add $20 or more: the bonus comes with that payment.',
    reward: { kind: 'money', amount: 5 },
    qualifier: 20,
  },
  'minutes for a payment': {
    title: 'Add $10, get 10 free minutes',
    description: 'Tap “Redeem Now” first, then add $10 or more: the minutes come with that payment.',
    reward: { kind: 'minutes', amount: 10 },
    qualifier: 10,
  },
  'at once': {
    title: '$5 on us',
    description: 'The gift is added to your balance at once. You don’t have to pay anything for it.',
    reward: { kind: 'money', amount: 5 },
    qualifier: 0,
  },
  refused: {
    title: '$15 for our most faithful customers',
    description: 'The gift is added to your balance, once we have seen that you qualify.',
    reward: { kind: 'money', amount: 15 },
    qualifier: 0,
    isRefused: true,
  },
} as const satisfies Record<string, Partial<HeldOffer>>

/** The offer that is open for the customer now. */
export const redeemableOffer = ({ offers }: Customer, now: number) =>
  offers.find((offer) => offer.type === 'SystemOffer' && isOpen(offer, now))

/** The free minutes that are left to whoever hasn't paid for one yet. There is nothing to redeem: they count by themselves. */
export function newcomersOffer(customer: Customer | null, now: number): HeldOffer | null {
  const amount = customer ? customer.promoMinutes : newcomersMinutes
  if (amount === 0 || (customer && !isNewcomer(customer))) return null
  return {
    ...fresh(301, now),
    title: amount === 1 ? '1 free minute' : `${amount} free minutes`,
    description: 'Your readings with advisors who take part begin with them, until they are used up.',
    reward: { kind: 'minutes', amount },
    qualifier: 0,
  }
}

const fresh = (id: number, now: number) => ({
  id,
  type: 'SystemOffer' as const,
  advisor: null,
  campaign: null,
  startsAt: now,
  endsAt: now + 5 * day,
  attachedAt: null,
  redeemedAt: null,
  isRefused: false,
})

export const offerChoices = ['none', ...Object.keys(kinds)]

export function offerChoiceOf(customer: Customer, now: number): string {
  const title = redeemableOffer(customer, now)?.title
  return Object.entries(kinds).find(([, kind]) => kind.title === title)?.[0] ?? 'none'
}

/** Makes the chosen offer in place of the one that is open. */
export function chooseOffer(customer: Customer, choice: string, now: number) {
  customer.offers = customer.offers.filter((offer) => offer !== redeemableOffer(customer, now))
  const kind = kinds[choice as keyof typeof kinds]
  if (!kind) return
  customer.offers.push({ ...fresh(301 + offerChoices.indexOf(choice), now), ...kind })
}
