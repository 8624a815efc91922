import { Hono } from 'hono'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Customer } from './customers.ts'

/** Whether a customer accepted the current user agreement. */
export function agreements(world: World) {
  const answer = ({ id, hasAcceptedAgreement }: Customer, eventSource = 'Unknown') => ({
    userAgreement: { id, userId: id, accepted: hasAcceptedAgreement, eventSource },
  })

  return new Hono()
    .get('/api/user-agreements/:id', ({ req, json }) => json(answer(world.signedIn(req.raw, req.param('id')))))
    .post('/api/user-agreements', async ({ req, json }) => {
      const { userAgreement } = await bodyOf(req, { userAgreement: 'object' })
      const sent = fieldsOf(userAgreement, {
        id: 'number',
        userId: 'number',
        accepted: 'boolean',
        eventSource: 'string',
      })
      const customer = world.signedIn(req.raw, String(sent.userId))
      if (customer.hasAcceptedAgreement) throw refusal(409, { message: 'Accepted before.' })
      customer.hasAcceptedAgreement = sent.accepted
      return json(answer(customer, sent.eventSource))
    })
}
