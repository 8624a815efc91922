/** The tiers of the rewards programme, from the lowest on. `id` is what the loyalty service calls them. */
export const tiers = [
  { id: 'zrl_silver', key: 'discover', name: 'Discover', minimumPoints: 0 },
  { id: 'zrl_gold', key: 'awaken', name: 'Awaken', minimumPoints: 1000 },
  { id: 'zrl_platinum', key: 'clarity', name: 'Clarity', minimumPoints: 3000 },
  { id: 'zrl_diamond', key: 'transcend', name: 'Transcend', minimumPoints: 7500 },
] as const

export type Tier = (typeof tiers)[number]

/** The tier that a customer's points lead to. */
export const tierOf = ({ tierPoints }: { tierPoints: number }): Tier =>
  tiers.findLast(({ minimumPoints }) => tierPoints >= minimumPoints) ?? tiers[0]
