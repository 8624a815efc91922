import { Hono } from 'hono'
import { portraitOf } from '../advisors/listing-forms.ts'
import { yesOrNo } from '../control/panel.ts'
import { bodyOf } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import type { ChatLine, Session } from './records.ts'

/** What is kept of past chats, unless the customer wants none of it. */
export function transcripts({ world }: Ledger) {
  world.customerSettings.push((customer) =>
    yesOrNo('keeps transcripts', customer.keepsTranscripts, (isOn) => {
      customer.keepsTranscripts = isOn
    }),
  )
  const pastOf = (customer: Customer, advisorId: string | undefined) =>
    customer.keepsTranscripts
      ? customer.sessions.filter(
          ({ kind, endedAt, bill, advisor }) =>
            kind === 'chat' && endedAt !== null && bill && (!advisorId || String(advisor.id) === advisorId),
        )
      : []

  return new Hono()
    .get('/api/users/:id/chat/sessions', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const from = Date.parse(req.query('fromDate') ?? '') || Number.NEGATIVE_INFINITY
      const till = Date.parse(req.query('TillDate') ?? '') || Number.POSITIVE_INFINITY
      const sessions = pastOf(customer, req.query('advisorId'))
        .filter(({ createdAt }) => createdAt >= from && createdAt < till)
        .map((session) => summaryOf(session, req.raw))
      return json({ chatSessionsHistory: { consumerId: customer.id, advisorId: null, sessions } })
    })

    .get('/api/users/:id/chat/transcripts', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const past = pastOf(customer, req.query('advisorId'))
      const isLast = req.query('mostRecentOne') === 'true'
      const session = isLast ? past.at(-1) : past.find(({ id }) => String(id) === req.query('sessionId'))
      const size = Number(req.query('pageSize') ?? 200)
      const start = Number(req.query('pageNumber') ?? 0) * size
      const messages = session?.lines.slice(start, start + size).map((line) => lineOf(line, session)) ?? []
      return json({ chatTranscript: { id: session?.id ?? 0, messages } })
    })

    .get('/api/users/:id/settings/chat-transcripts-opt-out', ({ req, json }) =>
      json({ optedOut: !world.signedIn(req.raw, req.param('id')).keepsTranscripts }),
    )
    .put('/api/users/:id/settings/chat-transcripts-opt-out', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { optedOut } = await bodyOf(req, { optedOut: 'boolean' })
      customer.keepsTranscripts = !optedOut
      return json({ optedOut })
    })
}

function summaryOf({ id, customer, advisor, createdAt, meter, endedAt, bill }: Session, request: Request) {
  return {
    sessionId: id,
    chatSessionId: id,
    advisorId: advisor.id,
    advisorName: advisor.name,
    consumerId: customer.id,
    consumerName: customer.name,
    imageURL: portraitOf(advisor, request),
    listingId: advisor.listingId,
    listingName: advisor.title,
    // One of the old ones has lost its date.
    chatDate: id === undatedChat ? null : new Date(createdAt).toISOString(),
    chatDuration: meter.seconds(endedAt!),
    amount: bill!.total,
    count: 0,
  }
}

const undatedChat = 8940

/** Texts are kept as they stood on a web page, and times as the clock on the wall showed them. */
function lineOf({ at, isFromCustomer, text }: ChatLine, { customer, advisor }: Session) {
  const sides = [
    { name: customer.username ?? customer.name ?? '', id: customer.id },
    { name: advisor.name, id: advisor.id },
  ]
  const [from, to] = isFromCustomer ? sides : sides.toReversed()
  return {
    message: text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`),
    timestamp: new Date(at - new Date(at).getTimezoneOffset() * 60_000).toISOString().slice(0, 19),
    from: from!.name,
    fromId: from!.id,
    to: to!.name,
    toId: to!.id,
  }
}
