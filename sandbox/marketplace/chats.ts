import { Hono } from 'hono'
import { manners } from '../chats/manners.ts'
import { RunningChat } from '../chats/running-chat.ts'
import { sessionOf } from '../chats/session-form.ts'
import type { RealTime } from '../realtime/index.ts'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { Customer } from './customers.ts'
import type { Ledger } from './ledger.ts'
import { cents } from './prices.ts'

/** The minutes that a customer who pays later begins with. */
const minutesPaidLater = 10

/** Paid chats: their steps from the request to the end. */
export function chats(ledger: Ledger, realTime: RealTime) {
  const { world, advisors } = ledger
  const mannerOf = manners(advisors)
  const running = new Map<number, RunningChat>()
  ledger.whenEnded.push(({ id }) => running.get(id)?.close())

  const chatOf = (customer: Customer, id: string) => {
    const chat = running.get(Number(id))
    if (chat?.session.customer !== customer) throw refusal(404, { message: 'There is no such chat.' })
    return chat
  }
  const answer = (chat: RunningChat, request: Request) => ({ chatSession: sessionOf(chat, request) })

  /** What a customer who pays later is charged by. */
  function methodOf(customer: Customer) {
    const method = customer.paymentMethods.find(({ isPrimary }) => isPrimary)
    if (!customer.mayPayLater || !method || method.expiredCard) throw refusal(422, { Message: 'AddPostPayFundsFailed' })
    return method
  }

  return new Hono()
    .post('/api/users/:id/chat/sessions', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { chatSession } = await bodyOf(req, { chatSession: 'object' })
      const { consumerId, advisorId, isPostPay, webtrack } = fieldsOf(chatSession, {
        consumerId: 'number',
        advisorId: 'number',
        listingId: 'number',
        isPostPay: 'boolean',
        webtrack: 'string',
      })
      if (!/^\d+$/.test(webtrack)) throw refusal(400, { message: 'Expected in "webtrack": a number as text.' })
      world.signedIn(req.raw, String(consumerId))
      const advisor = advisors.withId(String(advisorId))
      const manner = mannerOf(advisor)
      const refuse = manner.request.value
      if (refuse === 'blocks the customer') throw refusal(422, { Message: 'ConsumerBlocked' })
      if (refuse === 'is unavailable') throw refusal(422, { Message: 'AdvisorUnavailable' })
      if (isPostPay && refuse === 'refuses later payment') throw refusal(422, { Message: 'AddPostPayFundsFailed' })
      const method = isPostPay ? methodOf(customer) : null
      const session = ledger.begin(customer, advisor, 'chat', { isPaidLater: isPostPay })
      const amount = cents(minutesPaidLater * (advisor.pricePerMinute ?? 0))
      const payLater = () => method && ledger.topUp(customer, { amount, method, session, isPaidLater: true })
      const chat = new RunningChat(session, manner, ledger, realTime, payLater)
      running.set(session.id, chat)
      return json(answer(chat, req.raw))
    })

    .get('/api/users/:id/chat/sessions/:session', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      return json(answer(chatOf(customer, req.param('session')), req.raw))
    })

    .put('/api/users/:id/chat/sessions/:session', async ({ req, json }) => {
      const chat = chatOf(world.signedIn(req.raw, req.param('id')), req.param('session'))
      const { chatSession } = await bodyOf(req, { chatSession: 'object' })
      const { status, endReason } = fieldsOf(chatSession, { status: 'string', endReason: 'number?' })
      chat.change(status, endReason ?? 0)
      return json(answer(chat, req.raw))
    })

    .post('/api/users/:id/chat/sessions/:session/post-pay-extension', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const chat = chatOf(customer, req.param('session'))
      const { chatPostPaySessionExtension } = await bodyOf(req, { chatPostPaySessionExtension: 'object' })
      const { amount } = fieldsOf(chatPostPaySessionExtension, {
        sessionId: 'number',
        amount: 'number',
        availableTimeSeconds: 'number',
        eventSource: 'string',
      })
      if (chat.session.endedAt !== null) throw refusal(409, { message: 'The chat is over.' })
      ledger.topUp(customer, { amount, method: methodOf(customer), session: chat.session, isPaidLater: true })
      const availableTimeSeconds = Math.floor(amount / (chat.session.advisor.pricePerMinute ?? 1)) * 60
      chat.extend(availableTimeSeconds)
      return json({ chatPostPaySessionExtension: { ...chatPostPaySessionExtension, availableTimeSeconds } })
    })
}
