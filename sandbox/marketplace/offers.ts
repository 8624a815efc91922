import { Hono } from 'hono'
import { cardOf } from '../advisors/listing-forms.ts'
import { day, inCalifornia } from '../clock.ts'
import { refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { feeThreshold, isNewcomer, isOpen } from './prices.ts'
import { newcomersOffer, redeemableOffer } from './redeemable-offers.ts'
import { tierOf } from './tiers.ts'

/** What makes a reading cheaper: free minutes for newcomers, a bonus for those who have paid before. */
export function offers({ advisors }: Ledger) {
  const { world } = advisors

  const specialOfferFor = (customer: Customer | null) => {
    const offer = newcomersOffer(customer, world.clock.now())
    if (!offer) return null
    const { id, title, description, reward, qualifier, endsAt } = offer
    return {
      id,
      expirationDate: new Date(endsAt).toISOString(),
      tinyDescription: title,
      shortDescription: `Your next reading begins with ${title}`,
      terms: description,
      rewardType: 5,
      rewardAmount: reward.amount,
      qualifierAmount: qualifier,
      isOfferAssociatedAndNotRewarded: true,
      isOptInOffer: true,
    }
  }

  return new Hono()
    .post('/api/special-offers', ({ json }) => json({ specialOffer: specialOfferFor(null) }))
    .get('/api/special-offers', ({ req, json }) =>
      json({ specialOffer: specialOfferFor(world.signedIn(req.raw, req.query('userId') ?? '')) }),
    )

    .get('/api/users/:id/prequalified-offers', ({ req, json }) => {
      const offer = redeemableOffer(world.signedIn(req.raw, req.param('id')), world.clock.now())
      if (!offer) throw refusal(404, { message: 'There is none.' })
      return json({
        prequalifiedOffers: [
          {
            id: offer.id,
            expirationDate: new Date(offer.endsAt).toISOString(),
            tinyDescription: offer.title,
            terms: offer.description,
            rewardType: offer.reward.kind === 'money' ? 1 : 5,
            rewardAmount: offer.reward.amount,
            qualifierAmount: offer.qualifier,
          },
        ],
      })
    })

    .get('/api/users/:id/offers/advisor', ({ req, json }) => {
      const now = world.clock.now()
      const given = world
        .signedIn(req.raw, req.param('id'))
        .offers.filter((offer) => offer.type === 'AdvisorFreeMinutes' && isOpen(offer, now))
      return json(
        given.map(({ advisor, reward, endsAt }) => {
          const { id, name, description, title: listingTitle, profilePictureUrl } = cardOf(advisors, req.raw, advisor!)
          const listingInfo = { id, name, description, listingTitle, profilePictureUrl }
          return { freeMinutes: reward.amount, expireInDays: dateOf(endsAt) - dateOf(now), listingInfo }
        }),
      )
    })

    .get('/api/users/:id/session-fee-eligibility', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      return json({
        frequencyType: 'Daily',
        dailyThresholdMet: false,
        thresholdMinutes: feeThreshold,
        userSegment: isNewcomer(customer) ? 'LowValue' : 'MediumValue',
        qualificationDetails: {
          tierName: tierOf(customer).name,
          tierPoints: customer.tierPoints,
          manualEntry: false,
          hiddenToUser: false,
        },
      })
    })
}

/** The day of the calendar, as a number. */
const dateOf = (at: number) => Date.parse(inCalifornia(at).slice(0, 10)) / day
