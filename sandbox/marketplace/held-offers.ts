import { Hono } from 'hono'
import { cardOf } from '../advisors/listing-forms.ts'
import { day, inCalifornia } from '../clock.ts'
import { refusal } from '../wire.ts'
import type { Ledger } from './ledger.ts'
import { isOpen } from './prices.ts'
import type { HeldOffer } from './records.ts'
import { newcomersOffer, redeemableOffer } from './redeemable-offers.ts'

/** The offers that were made to a customer: those that are open, the next to end first, and those of the past. */
export function heldOffers({ advisors }: Ledger) {
  const { world } = advisors
  const now = () => world.clock.now()

  const answerOf = (request: Request, offer: HeldOffer) => ({
    type: offer.type,
    title: offer.title,
    description: offer.description,
    startDate: inCalifornia(offer.startsAt),
    endDate: inCalifornia(offer.endsAt),
    redeemedDate: offer.redeemedAt === null ? null : inCalifornia(offer.redeemedAt),
    offerCampaignGuid: offer.campaign,
    offerId: offer.id,
    freeMinutes: offer.type === 'AdvisorFreeMinutes' ? offer.reward.amount : 0,
    isRetentionOffer: false,
    listingInfo: offer.advisor && cardOf(advisors, request, offer.advisor),
    // Those of an advisor are used by talking with them.
    offerBanner: !offer.advisor && isOpen(offer, now()) ? bannerOf(offer, now()) : null,
  })

  return new Hono().get('/api/users/:id/offers', ({ req, json }) => {
    const customer = world.signedIn(req.raw, req.param('id'))
    const firstMinutes = redeemableOffer(customer, now()) ? null : newcomersOffer(customer, now())
    const offers = firstMinutes ? [firstMinutes, ...customer.offers] : customer.offers
    const [type, pageNumber, limit] = [req.query('type'), Number(req.query('pageNumber')), Number(req.query('limit'))]
    if ((type !== 'available' && type !== 'past') || !(pageNumber >= 1) || !(limit >= 1))
      throw refusal(400, { message: 'Expected a type, a page from 1 on, and a limit.' })
    const found =
      type === 'available'
        ? offers.filter((offer) => isOpen(offer, now())).sort((a, b) => a.endsAt - b.endsAt)
        : offers.filter((offer) => isPast(offer, now())).sort((a, b) => endOf(b) - endOf(a))
    const data = found.slice((pageNumber - 1) * limit, pageNumber * limit).map((offer) => answerOf(req.raw, offer))
    return json({ data, limit, pageNumber, total_count: found.length })
  })
}

const isPast = ({ redeemedAt, endsAt }: HeldOffer, now: number) => redeemedAt !== null || endsAt <= now
const endOf = ({ redeemedAt, endsAt }: HeldOffer) => redeemedAt ?? endsAt

function bannerOf({ id, title, description, reward, qualifier, endsAt }: HeldOffer, now: number) {
  const [year, month, date] = inCalifornia(endsAt).slice(2, 10).split('-')
  return {
    offer: {
      id,
      expirationDate: inCalifornia(endsAt),
      tinyDescription: title,
      terms: description,
      rewardType: reward.kind === 'money' ? 'money' : 'time',
      rewardAmount: reward.amount,
      qualifierAmount: qualifier,
    },
    title,
    details: description,
    expirationDetails: `${Math.floor((endsAt - now) / day)} days left`,
    expirationDate: `${month}/${date}/${year}`,
    redeemNow: 'Redeem Now',
    isPrequalified: true,
  }
}
