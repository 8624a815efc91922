/*
 * Answers what the app asks about the rewards programme, from tier and points to the history of
 * both, and lets a customer redeem a reward or earn the points for push notifications. The routes
 * read the customer's record and leave changes of points to the ledger. Those under `/api/loyalty`
 * first pass `memberOf`, which settles who is asking.
 */
import { Hono } from 'hono'
import { day, inCalifornia } from '../clock.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { pointsOf } from './points.ts'
import { activities, activityOf, pushActivity, rewards } from './points-catalogue.ts'
import type { PointsEntry } from './records.ts'
import { hasJustMovedUp, type Tier, tierOf, tiers } from './tiers.ts'

/** Dollars spent on readings, up to which the bar reaches. Each is worth a point. */
const milestones = [250, 500, 1000, 2000]
/** Points are lost a year after the last change. */
const lifetime = 365 * day

/** The rewards programme: how far customers have come, and what they get for it. */
export function loyalty(ledger: Ledger) {
  const { world } = ledger
  // Checks the session against the id first, and membership after that, so that nobody can find
  // out whether somebody else is a member.
  const memberOf = (request: Request, id: string) => {
    const customer = world.signedIn(request, id)
    if (!customer.isInRewards) throw refusal(404, { message: 'Not a member.' })
    return customer
  }

  // The settings route asks `world.signedIn` directly: a customer outside the programme has to get
  // `enabled: false` there, and not the 404 of `memberOf`.
  return new Hono()
    .get('/api/users/:id/settings/loyalty', ({ req, json }) =>
      json({ enabled: world.signedIn(req.raw, req.param('id')).isInRewards }),
    )
    .get('/api/loyalty/users/:id', ({ req, json }) => {
      const customer = memberOf(req.raw, req.param('id'))
      const current = tierOf(customer)
      // Relies on `tiers` running from the lowest to the highest. For the highest this is
      // undefined, so `pointsToNextTier` drops out of the JSON and `next` becomes null.
      const next = tiers[tiers.indexOf(current) + 1]
      // The last entry counts as the latest, so entries have to be added in order of time. Without
      // any, `pointsExpiration` drops out of the JSON.
      const latest = customer.points.at(-1)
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
        points: {
          ...pointsOf(customer),
          tierQualified: customer.tierPoints,
          pointsExpiration: latest && new Date(latest.at + lifetime).toISOString(),
        },
      })
    })
    .get('/api/loyalty/users/:id/progress-bar', ({ req, json }) => {
      const progress = progressOf(memberOf(req.raw, req.param('id')))
      return json({ progress, rewards: milestones.map((amount) => ({ amount, points: amount })) })
    })
    .get('/api/loyalty/users/:id/activities', ({ req, json }) => {
      // Called for its refusals alone; the list is the same for all members.
      memberOf(req.raw, req.param('id'))
      const found = activities.map(({ id, name, points, description, isRecurring = false }) => ({
        ...{ id: `activity-${id}`, activityId: id, activityName: name, pointsConfig: { points }, isRecurring },
        ...{ enduserActivityShortDescription: name, enduserActivityDescriptionHtml: description },
        ...{ iconURL: null, isActive: true },
      }))
      return json({ activities: found, total: found.length, more: false })
    })
    .get('/api/loyalty/users/:id/rewards', ({ req, json }) => {
      // A reward is highlighted as soon as it can be paid for: one of 500 points is with 500
      // available, and isn't with 499.
      const { available } = pointsOf(memberOf(req.raw, req.param('id')))
      return json(
        rewards.map(({ id, name, points, offer, thanks }) => ({
          ...{ id: `reward-${id}`, rewardId: id, rewardName: name, pointsToBeRedeemed: points, rewardValue: name },
          ...{ highlightUserReward: points <= available, isActive: true, enduserRewardShortDescription: name },
          ...{ enduserRewardConfirmationHtml: offer, enduserRewardPostConfirmationHtml: thanks },
        })),
      )
    })
    .get('/api/loyalty/users/:id/transactions', ({ req, json }) => {
      const customer = memberOf(req.raw, req.param('id'))
      // Newest first, and by id among those of the same moment. `toSorted` makes a copy, which
      // matters: sorting in place would turn the customer's own entries round, and the expiry date
      // is taken from their end.
      const transactions = customer.points
        .toSorted((a, b) => b.at - a.at || b.id - a.id)
        .map((entry) => entryOf(customer, entry))
      return json({ transactions, total: transactions.length, more: false })
    })
    .post('/api/loyalty/users/:id/points/redeem', ({ req, json }) => {
      const customer = memberOf(req.raw, req.param('id'))
      const reward = rewards.find(({ id }) => id === req.query('rewardsId'))
      // The price is the marketplace's own, whatever the app says.
      const isPriceRight = reward?.points === Number(req.query('pointsToBeRedeemed'))
      // `spend` runs only if the price was right. An unknown reward never gets that far, since
      // undefined equals no number, not even NaN. A refusal is told in the body, with status 200.
      return json({ redeemSuccess: isPriceRight && ledger.spend(customer, reward) })
    })
    .post('/api/loyalty/users/:id/events', async ({ req, json }) => {
      const customer = memberOf(req.raw, req.param('id'))
      const { events } = await bodyOf(req, { events: 'object' })
      const { name, points } = pushActivity
      // The entry's `why` is what marks these points as given, so renaming the activity would let
      // customers earn them again.
      const isNew = !customer.points.some(({ why }) => why === name)
      if (isNew && Object.values(events).includes('App Push Notifications Enabled')) ledger.earn(customer, points, name)
      return json({})
    })
}

/**
 * Compares by identity, so the tier has to be an object out of `tiers`, not a copy.
 * `notifyTierUpgrade` is false here, and the current tier's answer overrides it.
 */
const answerOf = (tier: Tier) => ({
  ...{ id: tier.id, name: tier.name, minimumPoints: tier.minimumPoints, notifyTierUpgrade: false },
  ...{ lowestTier: tier === tiers[0], highestTier: tier === tiers.at(-1) },
})

/** The filled part of the bar. Its marks are as far from each other, however much lies between them. */
function progressOf({ sessions }: Customer): number {
  // Sessions without a bill count as nothing.
  const spent = sessions.reduce((sum, { bill }) => sum + (bill?.total ?? 0), 0)
  // As the milestones ascend, the number of those reached is also the index of the next one. With
  // 750 spent it is 2, `from` is 500 and the next is 1000, which makes (2 + 250 / 500) / 4 =
  // 0.625.
  const reached = milestones.filter((amount) => amount <= spent).length
  // Has to come before the division, as there is no next milestone to measure against.
  if (reached === milestones.length) return 1
  // Before the first milestone the index is -1, which finds nothing, so the stretch starts at 0.
  const from = milestones[reached - 1] ?? 0
  return (reached + (spent - from) / (milestones[reached]! - from)) / milestones.length
}

/**
 * An entry is either a reward or an activity, told apart by `rewardId`, and the other of the two
 * infos is null. Points of rewards change their sign, so -500 is told as 500. The date is turned
 * round: 2026-12-31 becomes 31-12-2026.
 */
function entryOf(customer: Customer, entry: PointsEntry) {
  const { id, at, points, why, rewardId, isPending } = entry
  const [date, time] = inCalifornia(at).split('T')
  const status = isPending ? 'Pending' : 'Approved'
  return {
    member_id: String(customer.id),
    id: String(id),
    status,
    createdDate: `${date!.split('-').reverse().join('-')} ${time}`,
    awardInfo: rewardId
      ? null
      : { activityId: activityOf(entry)?.id ?? 'present', activityName: why, points, pointsStatus: status },
    rewardInfo: rewardId ? { rewardId, rewardName: why, points: -points, pointsStatus: status } : null,
    transactionAttributes: { tags: [rewardId ? 'Reward' : 'Activity'] },
  }
}
