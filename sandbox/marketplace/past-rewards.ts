import { favoritesOf } from '../advisors/acquaintances.ts'
import type { Advisors } from '../advisors/advisors.ts'
import { day } from '../clock.ts'
import type { Customer } from './customers.ts'
import type { HeldOffer } from './records.ts'
import { chooseOffer } from './redeemable-offers.ts'

/** Points for every past conversation, some of them spent since. What is left is what leads to the customer's tier. */
export function bringPoints(customer: Customer) {
  const { sessions, points, registeredAt, tierPoints } = customer
  const enter = (at: number, count: number, why: string, rewardId: string | null = null, isPending = false) =>
    points.push({ id: 60_000 - sessions.length * 2 + points.length, at, points: count, why, rewardId, isPending })

  const earned = sessions.map(({ bill }) => Math.floor(bill!.total))
  const latest = sessions.length - 2
  const counted = earned.slice(0, latest).reduce((sum, each) => sum + each, 0)
  const spent = Math.max(Math.ceil((counted - tierPoints) / 500), 1) * 500
  enter(Date.parse(registeredAt), tierPoints + spent - counted, 'Welcome to Vixo Rewards')
  for (const [index, { kind, endedAt }] of sessions.entries()) {
    const why = kind === 'chat' ? 'Chat reading' : 'Call reading'
    if (earned[index]! > 0) enter(endedAt!, earned[index]!, why, null, index >= latest)
    if (index === sessions.length - 9) enter(endedAt! + day / 8, -spent, '$5 for your next reading', 'reading-5')
  }
}

/** Advisors whom the customer has got to like over the last months. */
export function bringFavorites({ all, world }: Advisors, customer: Customer) {
  for (const [index, advisor] of all.slice(0, 23).entries())
    customer.favorites.set(advisor, world.clock.now() - (index + 2) * 6 * day)
}

/** An offer of each kind that is open, and 45 that were redeemed or have expired. */
export function bringOffers({ attendance, world }: Advisors, customer: Customer) {
  const now = world.clock.now()
  const givers = favoritesOf(customer, attendance, 3)
  const campaigns = JSON.parse(world.remoteEntries.get('campaign_production') ?? '{}')
  const discount = campaigns.marketingCampaignList[0].discounts

  const ordinary: (Pick<HeldOffer, 'type' | 'title' | 'description'> & Partial<HeldOffer>)[] = [
    ...givers.slice(0, 2).map((advisor, index) => ({
      type: 'AdvisorFreeMinutes',
      title: `${3 + index * 2} free minutes with ${advisor.name}`,
      description: `${advisor.name} would like to hear how things went on.`,
      reward: { kind: 'minutes' as const, amount: 3 + index * 2 },
      advisor,
    })),
    {
      type: 'PromotionCampaign',
      title: discount.name,
      description: discount.description,
      reward: { kind: 'money', amount: 0 },
      advisor: givers[2]!,
      campaign: discount.campaignGuid,
    },
    {
      type: 'Loyalty',
      title: '5 minutes for a new face',
      description: 'Try an advisor whom you don’t know yet.',
      reward: { kind: 'minutes', amount: 5 },
    },
  ]
  const past = [...ordinary, { type: 'SystemOffer', title: '$5 on us', description: 'Thank you for being here.' }]
  const hold = (offer: (typeof ordinary)[number], dates: Pick<HeldOffer, 'startsAt' | 'endsAt' | 'redeemedAt'>) =>
    customer.offers.push({
      ...{ id: 1000 + customer.offers.length, qualifier: 0, advisor: null, campaign: null, attachedAt: null },
      ...{ reward: { kind: 'money', amount: 5 }, isRefused: false },
      ...offer,
      ...dates,
    })

  for (let index = 44; index >= 0; index--) {
    const endsAt = now - (index * 6 + 2) * day
    hold(past[index % past.length]!, {
      startsAt: endsAt - 7 * day,
      endsAt,
      redeemedAt: index % 3 === 0 ? endsAt - 2 * day : null,
    })
  }
  for (const [index, offer] of ordinary.entries())
    hold(offer, { startsAt: now - day, endsAt: now + (2 + index * 3) * day, redeemedAt: null })
  chooseOffer(customer, 'for a payment', now)
}
