import { Hono } from 'hono'
import { refusal } from '../wire.ts'
import type { Ledger } from './ledger.ts'
import { isOpen } from './prices.ts'

/** Which offers a customer gets: some wait for a payment, and some turn out not to be theirs. */
export function offerRedemption(ledger: Ledger) {
  const { world } = ledger
  const offerOf = (request: Request, user: string, id: string) => {
    const customer = world.signedIn(request, user)
    const offer = customer.offers.find((each) => String(each.id) === id && isOpen(each, world.clock.now()))
    return { customer, offer }
  }

  return new Hono()
    .post('/api/users/:id/associated-offers/:offer', ({ req, json }) => {
      const { customer, offer } = offerOf(req.raw, req.param('id'), req.param('offer'))
      const isAttached = offer?.attachedAt != null
      if (isAttached || !ledger.redeem(customer, Number(req.param('offer'))))
        throw refusal(400, { message: 'You are not qualified for this offer.' })
      return json({ associatedOffer: { offerQualifierAmount: offer!.qualifier } })
    })
    .get('/api/users/:id/offer-qualification/:offer', ({ req, json }) => {
      const { offer } = offerOf(req.raw, req.param('id'), req.param('offer'))
      const qualificationResult = offer?.isRefused ? 'NotQualified' : 'Qualified'
      return json({ userOfferQualification: { qualificationResult } })
    })
    .delete('/api/users/:id/offers/:offer', ({ req, json }) => {
      const { customer, offer: gone } = offerOf(req.raw, req.param('id'), req.param('offer'))
      customer.offers = customer.offers.filter((offer) => offer !== gone)
      return json({})
    })
}
