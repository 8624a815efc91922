import { Hono } from 'hono'
import { bodyOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Customer, PaymentMethod } from './customers.ts'

/** A method as it travels: what else is known of a card stays here. */
const formOf = ({ card: _, ...method }: PaymentMethod) => ({ ...method, isTemporal: false })

export const methodOf = (customer: Customer, id: string) => {
  const method = customer.paymentMethods.find((each) => String(each.id) === id)
  if (!method) throw refusal(404, { message: 'There is no such payment method.' })
  return method
}

export function makeDefault(customer: Customer, method: PaymentMethod) {
  for (const each of customer.paymentMethods) each.isPrimary = each === method
}

/** Each new method is the customer's default. */
export function addMethod(world: World, customer: Customer, known: Partial<PaymentMethod>) {
  const ids = world.customers.all.flatMap(({ paymentMethods }) => paymentMethods.map(({ id }) => id))
  const method: PaymentMethod = {
    id: Math.max(0, ...ids) + 1,
    chargeAccountType: 0,
    isPrimary: true,
    email: null,
    last4Digits: null,
    creditCardType: null,
    expiredCard: false,
    ...known,
  }
  customer.paymentMethods.push(method)
  makeDefault(customer, method)
}

/** What a customer pays with. */
export const paymentMethods = (world: World) =>
  new Hono()
    .get('/api/users/:id/payment-methods', ({ req, json }) => {
      const methods = world.signedIn(req.raw, req.param('id')).paymentMethods
      return json({ paymentMethods: methods.map(formOf), TotalCount: methods.length })
    })
    .put('/api/users/:id/payment-methods/:method', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { paymentMethod } = await bodyOf(req, { paymentMethod: 'object' })
      const method = methodOf(customer, req.param('method'))
      if (paymentMethod.id !== method.id || paymentMethod.isPrimary !== true)
        throw refusal(400, { message: 'Only the default can be changed.' })
      makeDefault(customer, method)
      return json({})
    })
    .delete('/api/users/:id/payment-methods/:method', ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const gone = methodOf(customer, req.param('method'))
      customer.paymentMethods = customer.paymentMethods.filter((method) => method !== gone)
      const [first] = customer.paymentMethods
      if (gone.isPrimary && first) makeDefault(customer, first)
      return json({})
    })
