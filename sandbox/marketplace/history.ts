import { Hono } from 'hono'
import { portraitOf } from '../advisors/listing-forms.ts'
import { day } from '../clock.ts'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import { feeOf } from './balance.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { type Bill, cents } from './prices.ts'
import type { Kind, Payment, Session } from './records.ts'

/** Up to when a customer can tell whether a chat worked. */
const longestMemory = 90 * day
/** How long it is known what a call took from the balance. */
const balanceKept = 45 * day
/** What technical ratings call the kinds. */
const codes: Record<Kind, number> = { chat: 4, call: 0 }

type Billed = Session & { bill: Bill; endedAt: number }
const isBilled = (session: Session): session is Billed => session.bill !== null

/** What a customer has paid, what for, and whether it worked. */
export function history({ world }: Ledger) {
  const isRateable = ({ endedAt }: Billed) => endedAt > world.clock.now() - longestMemory

  const sessionOf = (customer: Customer, kind: Kind, transactionId: string | number) => {
    const session = customer.sessions.find((each) => each.kind === kind && each.transactionId === Number(transactionId))
    if (!session || !isBilled(session)) throw refusal(404, { message: `There is no such ${kind}.` })
    return session
  }

  /** The customer whose id is in the address, and the session whose number is. */
  const detailOf = (kind: Kind, request: Request, customerId: string, transactionId: string) => {
    const session = sessionOf(world.signedIn(request, customerId), kind, transactionId)
    return { session, detail: { ...inDetail(session), transactionIsRateable: isRateable(session) } }
  }

  const entryOf = (session: Billed) => {
    const { customer, advisor, kind, transactionId, createdAt, bill, technicalRating, rating } = session
    return {
      ...blankEntry(customer, transactionId, createdAt),
      amount: -bill.total,
      description: `${kind === 'chat' ? 'Chat' : 'Call'} with ${advisor.name}`,
      listingTitle: advisor.title,
      serviceRate: `$${bill.rate.toFixed(2)}`,
      isRateable: isRateable(session),
      majorType: kind === 'chat' ? 'Chat' : 'Call',
      sellerUserId: advisor.id,
      advisorId: advisor.id,
      serviceId: advisor.listingId,
      transactionReferenceId: session.id,
      advisorName: advisor.name,
      customerTechnicalFeedback: technicalRating && {
        ...technicalRating,
        ...{ sessionId: transactionId, sessionType: codes[kind], fromAdvisor: false, reasonIds: [] },
      },
      customerFeedback: rating && { rating: rating.stars, description: rating.review },
    }
  }

  return new Hono()
    .get('/api/account/transactions', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const from = dayOf(req.query('fromDT'))
      const until = dayOf(req.query('toDT'), 1)
      const size = countOf(req.query('size'))
      const start = countOf(req.query('index')) * size
      const entries = [
        ...customer.sessions.filter(isBilled).map((session) => ({ at: session.createdAt, entry: entryOf(session) })),
        ...customer.payments.map((payment) => ({ at: payment.at, entry: entryOfPayment(customer, payment) })),
      ]
        .filter(({ at }) => at >= from && at < until)
        .sort((a, b) => b.at - a.at || b.entry.id - a.entry.id)
      return json(entries.slice(start, start + size).map(({ entry }) => entry))
    })

    .get('/api/users/:id/transactions/recent-conversations', ({ req, json }) => {
      const { sessions } = world.signedIn(req.raw, req.param('id'))
      const recent = sessions.filter(isBilled).filter(({ endedAt }) => endedAt > world.clock.now() - 7 * day)
      return json(recent.toReversed().map((session) => recentOf(session, req.raw)))
    })

    .get('/api/users/:id/transactions/chat-details/:transaction', ({ req, json }) => {
      const { session, detail } = detailOf('chat', req.raw, req.param('id'), req.param('transaction'))
      const payments = session.customer.payments.filter((payment) => payment.session === session && payment.isPaidLater)
      const paid = payments.reduce((sum, { amount }) => sum + amount, 0)
      return json({
        chatDetail: {
          ...detail,
          balanceUsed: Math.max(cents(session.bill.total - paid), 0),
          postPayType: session.isPaidLater ? 'TavelPay' : 'None',
          tavelPayDetails: payments.map((payment) => paymentIn(session, payment)),
        },
      })
    })
    .get('/api/users/:id/transactions/call-details/:transaction', ({ req, json }) => {
      const { session, detail } = detailOf('call', req.raw, req.param('id'), req.param('transaction'))
      const isKnown = session.endedAt > world.clock.now() - balanceKept
      return json({ callDetail: { ...detail, balanceUsed: isKnown ? session.bill.total : undefined } })
    })

    .get('/api/orders/:kind{chat|call}/:transaction/credit', ({ req, json }) => {
      const customer = world.signedIn(req.raw)
      const { bill } = sessionOf(customer, req.param('kind') as Kind, req.param('transaction'))
      if (!bill.reduction) return json({ data: null })
      const credit = { originalAmount: bill.fullFee, reason: bill.reduction.tier, displayText: bill.reduction.text }
      return json({ data: { userId: customer.id, creditAmount: cents(bill.fullFee - bill.fee), credits: [credit] } })
    })

    .post('/api/users/:id/technical-feedbacks', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { technicalFeedback } = await bodyOf(req, { technicalFeedback: 'object' })
      const { rating, sessionId, sessionType, fromAdvisor, comment } = fieldsOf(technicalFeedback, {
        ...{ rating: 'number', sessionId: 'number', sessionType: 'number', fromAdvisor: 'boolean' },
        ...{ reasonIds: 'object', comment: 'string?' },
      })
      if ((rating !== 1 && rating !== 5) || fromAdvisor || (comment?.length ?? 0) > 700)
        throw refusal(400, { message: 'This is no technical rating by a customer.' })
      const session = sessionOf(customer, sessionType === codes.chat ? 'chat' : 'call', sessionId)
      session.technicalRating = { id: sessionId, rating, comment: comment ?? null }
      return json({ technicalFeedback })
    })
}

const blankEntry = (customer: Customer, id: number, at: number) => ({
  id,
  currency: 'USD',
  date: new Date(at).toISOString(),
  buyerUserId: customer.id,
  customerId: customer.id,
  customerName: customer.name,
})

const entryOfPayment = (customer: Customer, { id, at, amount, method, gift }: Payment) => ({
  ...blankEntry(customer, id, at),
  amount,
  description: method ? `Funds Added (${methodOf(method)})` : (gift ?? 'Refund'),
  majorType: method ? 'Deposit' : gift ? 'Promotion' : 'Refund',
})

const methodOf = ({ creditCardType, last4Digits, email }: NonNullable<Payment['method']>) =>
  creditCardType ? `${creditCardType} ${last4Digits}` : email ? 'PayPal' : 'Apple Pay'

const recentOf = ({ id, advisor, kind, endedAt }: Billed, request: Request) => ({
  advisorId: advisor.id,
  listingId: advisor.listingId,
  advisorName: advisor.name,
  pictureUrl: portraitOf(advisor, request) ?? '',
  advisorProfileUrl: `/psychics/${advisor.topic.id}/${advisor.listingId}`,
  conversationDate: new Date(endedAt).toISOString(),
  sessionId: id,
  sessionType: kind === 'chat' ? 'Chat' : 'Call',
})

function inDetail({ transactionId, customer, advisor, createdAt, endedAt, bill }: Billed) {
  return {
    id: transactionId,
    listingId: advisor.listingId,
    advisorId: advisor.id,
    consumerId: customer.id,
    consumerName: customer.name,
    startDate: new Date(createdAt).toISOString(),
    endDate: new Date(endedAt).toISOString(),
    totalTime: bill.minutes,
    offerTime: bill.freeMinutes,
    offerDescription: bill.freeMinutes ? `${bill.freeMinutes} free minutes` : '',
    rate: bill.rate,
    sessionCost: bill.total,
    platformFee: bill.fee,
    // A fee that was waived is told as a credit.
    fees: { charges: bill.fee > 0 ? [feeOf(bill)] : [], legal: 'Session Fee' },
  }
}

const paymentIn = ({ bill }: Billed, { at, amount, method }: Payment) => ({
  payDate: new Date(at).toISOString(),
  payAmount: amount,
  minutesPaid: Math.floor(cents(amount / (bill.rate || 1))),
  cardType: method?.creditCardType,
  cardNumberLast4Digits: method?.last4Digits,
  payPalEmail: method?.email,
})

/** The start of a day such as "03-31-2026", or of one after it. */
function dayOf(text = '', later = 0): number {
  const [, month, date, year] = /^(\d\d)-(\d\d)-(\d{4})$/.exec(text) ?? []
  if (!year) throw refusal(400, { message: `A day is written like 03-31-2026, not "${text}".` })
  return new Date(Number(year), Number(month) - 1, Number(date) + later).getTime()
}

function countOf(text = ''): number {
  if (!/^\d+$/.test(text)) throw refusal(400, { message: 'Pages have an index and a size.' })
  return Number(text)
}
