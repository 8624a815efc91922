import { day } from '../clock.ts'
import type { Customer } from './customers.ts'

/** The tiers of the rewards programme, from the lowest on. `id` is what the loyalty service calls them. */
export const tiers = [
  { id: 'zrl_silver', key: 'discover', name: 'Discover', minimumPoints: 0 },
  { id: 'zrl_gold', key: 'awaken', name: 'Awaken', minimumPoints: 1000 },
  { id: 'zrl_platinum', key: 'clarity', name: 'Clarity', minimumPoints: 5000 },
  { id: 'zrl_diamond', key: 'transcend', name: 'Transcend', minimumPoints: 15_000 },
] as const

export type Tier = (typeof tiers)[number]

/** The tier that a customer's points lead to. */
export const tierOf = ({ tierPoints }: Pick<Customer, 'tierPoints'>): Tier =>
  tiers.findLast(({ minimumPoints }) => tierPoints >= minimumPoints) ?? tiers[0]

/** Notes when the customer moves up, which is celebrated for a day. */
export function setTierPoints(customer: Customer, tierPoints: number, now: number) {
  const [before, after] = [tierOf(customer), tierOf({ tierPoints })]
  customer.tierPoints = tierPoints
  if (before !== after) customer.movedUpAt = after.minimumPoints > before.minimumPoints ? now : null
}

export const hasJustMovedUp = ({ movedUpAt }: Customer, now: number) => movedUpAt !== null && now - movedUpAt < day
