import { Hono } from 'hono'
import type { World } from '../world.ts'

/** What a customer pays with. */
export const paymentMethods = (world: World) =>
  new Hono().get('/api/users/:id/payment-methods', ({ req, json }) => {
    const methods = world.signedIn(req.raw, req.param('id')).paymentMethods
    return json({ paymentMethods: methods, TotalCount: methods.length })
  })
