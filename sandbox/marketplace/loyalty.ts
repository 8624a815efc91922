import { Hono } from 'hono'
import { refusal } from '../wire.ts'
import type { Ledger } from './ledger.ts'
import { pointsOf } from './points.ts'
import { hasJustMovedUp, type Tier, tierOf, tiers } from './tiers.ts'

/** The rewards programme: whether a customer takes part, and how far they have come. */
export function loyalty({ world }: Ledger) {
  const answerOf = ({ id, name, minimumPoints }: Tier) => ({ id, name, minimumPoints, notifyTierUpgrade: false })

  return new Hono()
    .get('/api/users/:id/settings/loyalty', ({ req, json }) =>
      json({ enabled: world.signedIn(req.raw, req.param('id')).isInRewards }),
    )
    .get('/api/loyalty/users/:id', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      if (!customer.isInRewards) throw refusal(404, { message: 'Not a member.' })
      const current = tierOf(customer)
      const next = tiers[tiers.indexOf(current) + 1]
      return json({
        uid: String(customer.id),
        enrolledOn: customer.registeredAt,
        tiers: {
          current: {
            ...answerOf(current),
            notifyTierUpgrade: hasJustMovedUp(customer, world.clock.now()),
            pointsToNextTier: next && next.minimumPoints - customer.tierPoints,
          },
          next: next ? answerOf(next) : null,
        },
        points: { ...pointsOf(customer), tierQualified: customer.tierPoints },
      })
    })
}
