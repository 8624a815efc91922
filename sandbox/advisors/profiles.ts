/*
 * Serves one advisor's profile, card, reviews, favorite heart and featured clicks over HTTP. The
 * routes find the advisor through `advisors.withListing`. Only the last two change anything: the
 * signed-in customer's favorites and `world.reports`.
 */
import { Hono } from 'hono'
import { bodyOf } from '../wire.ts'
import type { Advisors } from './advisors.ts'
import { cardOf, profileOf } from './listing-forms.ts'
import { reviewsOf } from './reviews.ts'

/** One advisor: the profile, the reviews, the customer's heart. */
export function profiles(advisors: Advisors) {
  const { world } = advisors
  return new Hono()
    .get('/api/v2/listings/:id{\\d+}', ({ req, json }) =>
      json(profileOf(advisors, req.raw, advisors.withListing(req.param('id')))),
    )
    .get('/api/Listing', ({ req, json }) =>
      json(cardOf(advisors, req.raw, advisors.withListing(req.query('id') ?? ''))),
    )

    .get('/api/listings/:id/feedbacks', ({ req, json }) => {
      const advisor = advisors.withListing(req.param('id'))
      const index = Number(req.query('index') ?? 0)
      const size = Number(req.query('size') ?? 5)
      const totalCount = advisor.reviewCount
      // The index counts from 0 in the request and from 1 in the answer. With 12 reviews and a
      // size of 5, index 2 starts at review 10, becomes page 3 and has no next page, as 15 is not
      // below 12.
      return json({
        listingFeedbacks: {
          feedbacks: reviewsOf(advisor, world.clock.now(), index * size, size),
          totalCount,
          pageIndex: index + 1,
          pageSize: size,
          hasNextPage: (index + 1) * size < totalCount,
        },
      })
    })

    .post('/api/Listing/:id/favorite', async ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { state } = await bodyOf(req, { state: 'boolean' })
      const advisor = advisors.withListing(req.param('id'))
      if (state) customer.favorites.set(advisor, world.clock.now())
      else customer.favorites.delete(advisor)
      return json({})
    })
    .post('/api/listing/featuredClick', async ({ req, json }) => {
      const click = await bodyOf(req, { isPhoneClick: 'boolean', serviceId: 'number', categoryId: 'number?' })
      // The lookup's result is dropped. It comes first so that a lookup that throws keeps the
      // click out of the reports.
      advisors.withListing(String(click.serviceId))
      world.reports.add('marketplace', 'featured click', click)
      return json({})
    })
}
