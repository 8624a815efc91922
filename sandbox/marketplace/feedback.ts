import { Hono } from 'hono'
import { day } from '../clock.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { Kind, Session } from './records.ts'

/** How long a session can be rated. */
const timeToRate = 7 * day
/** The advisor of one old session has no user name. */
const namelessSession = 8998

/** What customers say about their conversations: five stars and a few words, once for each. */
export function feedback({ world }: Ledger) {
  const isOpen = ({ bill, endedAt, rating }: Session) =>
    bill !== null && !rating && endedAt! > world.clock.now() - timeToRate

  const sessionOf = (customer: Customer, kind: string, id: string) => {
    const session = customer.sessions.find((each) => `${each.kind}s` === kind && String(each.id) === id)
    if (!session) throw refusal(404, { message: 'There is no such session.' })
    return session
  }

  return new Hono()
    .get('/api/0.0.1/users/me/listing-sessions', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { sort, 'page[size]': size, 'page[number]': page, 'feedback[status]': status } = req.query()
      if (sort !== '-date' || status !== '-RATED|-REVIEWED,ELIGIBLE' || !(Number(page) > 0))
        throw refusal(400, { message: 'Only sessions that wait for a rating are listed, the newest first.' })
      const start = (Number(page) - 1) * Number(size)
      const sessions = customer.sessions.filter(isOpen).toReversed()
      return json({ data: sessions.slice(start, start + Number(size)).map(listed) })
    })

    .get('/api/0.0.1/:kind{chats|calls}/:session/feedback', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const session = sessionOf(customer, req.param('kind'), req.param('session'))
      const { id, kind, rating } = session
      if (!rating) return json({ status: isOpen(session) ? ['ELIGIBLE'] : [] })
      return json({
        status: ['RATED'],
        ...{ rating: rating.stars, id, date: new Date(rating.at).toISOString(), targetType: kind },
        ...{ targetId: String(id), user: { id: customer.id, userName: customer.username } },
      })
    })
    .post('/api/0.0.1/:kind{chats|calls}/:session/feedback', async ({ req, json }) => {
      const session = sessionOf(world.signedIn(req.raw), req.param('kind'), req.param('session'))
      const { rating, review } = await bodyOf(req, { rating: 'number', review: 'string' })
      if (!isOpen(session)) throw refusal(400, { message: 'This session can’t be rated, or has been.' })
      if (![1, 2, 3, 4, 5].includes(rating) || review.length > 700)
        throw refusal(400, { message: 'A rating has one to five stars and at most 700 characters.' })
      session.rating = { stars: rating, review, at: world.clock.now() }
      return json({})
    })
}

const typeOf: Record<Kind, string> = { chat: 'CHAT', call: 'CALL' }

const listed = ({ id, customer, advisor, kind, createdAt }: Session) => ({
  id: String(id),
  customer: { id: String(customer.id), username: customer.username },
  listing: {
    id: String(advisor.listingId),
    advisor: { id: String(advisor.id), username: id === namelessSession ? undefined : advisor.name },
  },
  date: new Date(createdAt).toISOString(),
  type: typeOf[kind],
})
