import { Hono } from 'hono'
import { bodyOf } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { type Bill, cents } from './prices.ts'

/** What a customer has, and what it pays for. */
export function balance(ledger: Ledger) {
  const { advisors, world } = ledger

  return new Hono()
    .get('/api/users/:id/balance', ({ req, json }) => json(balanceOf(world.signedIn(req.raw, req.param('id')))))

    .post('/api/orders/prepare', async ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { listingId, additionalFunds } = await bodyOf(req, { listingId: 'number', additionalFunds: 'number?' })
      const advisor = advisors.withListing(String(listingId))
      const added = additionalFunds ?? 0
      const current = ledger.minutesLeft(customer, advisor)
      const withFunds = ledger.minutesLeft(customer, advisor, added)
      // What a short conversation costs: nobody should be promised the reduction of a long one.
      const { fee, fullFee, reduction } = ledger.priceOf(customer, advisor, 1)
      const { freeMinutes, rate } = ledger.priceOf(customer, advisor, withFunds)
      return json({
        data: {
          fees: { charges: [feeOf({ fee, fullFee, reduction })], legal: 'Session Fee' },
          totalAmount: cents(added + fee),
          // As on the tiles, what the money buys and not what the customer has already.
          talkTime: { current, estimated: withFunds - current },
          offerSavingsAmount: cents(freeMinutes * rate),
        },
      })
    })
}

export const balanceOf = (customer: Customer) => ({
  monetary: customer.balance,
  offerPromotionMinutes: customer.promoMinutes,
})

/** The session's fee as quotes and the history name it. */
export const feeOf = ({ fee, fullFee, reduction }: Pick<Bill, 'fee' | 'fullFee' | 'reduction'>) => ({
  name: 'Session Fee',
  amount: fee,
  description: 'Pays for the secure connection with your advisor. Taken once for each conversation.',
  discount: reduction && { originalAmount: fullFee, reason: reduction.tier, displayText: reduction.text },
})
