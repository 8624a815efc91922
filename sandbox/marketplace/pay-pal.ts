import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../web-page.ts'
import { bodyOf, fieldsOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Customer } from './customers.ts'
import { addMethod } from './payment-methods.ts'

interface Checkout {
  customer: Customer
  returnUrl: string
  cancelUrl: string
  isApproved: boolean
}

/** PayPal accounts, and PayPal's own page, on which a customer agrees to be charged. */
export function payPal(world: World) {
  /** By their tokens, each of which serves once. */
  const checkouts = new Map<string, Checkout>()
  const page = '/sandbox/payments/paypal'

  return new Hono()
    .post('/api/paypal-express-checkout/token', async ({ req, json }) => {
      const { paypalToken } = await bodyOf(req, { paypalToken: 'object' })
      const sent = fieldsOf(paypalToken, { userId: 'number', returnUrl: 'string', cancelUrl: 'string' })
      const customer = world.signedIn(req.raw, String(sent.userId))
      const token = `EC-${String(checkouts.size + 1).padStart(6, '0')}&+`
      checkouts.set(token, { ...sent, customer, isApproved: false })
      return json({ paypalToken: { ...sent, token } })
    })

    .get(page, (context) => {
      const checkout = checkouts.get(context.req.query('token') ?? '')
      if (!checkout) return context.html(webPage('PayPal', html`<p>This payment isn’t known here.</p>`), 404)
      return context.html(
        webPage(
          'PayPal',
          html`<p>Vixo would like to charge your PayPal account when you add funds.</p>
            <form method="post">
              <button name="answer" value="agree">Agree and Continue</button>
              <button class="quiet">Cancel and return to Vixo</button>
            </form>`,
        ),
      )
    })
    .post(page, async (context) => {
      const token = context.req.query('token') ?? ''
      const checkout = checkouts.get(token)
      if (!checkout) return context.notFound()
      checkout.isApproved = (await context.req.parseBody()).answer === 'agree'
      const back = new URL(checkout.isApproved ? checkout.returnUrl : checkout.cancelUrl)
      back.searchParams.set('token', token)
      return context.redirect(back.href)
    })

    .post('/api/users/:id/payment-methods', async ({ req, json }) => {
      const customer = world.signedIn(req.raw, req.param('id'))
      const { paymentMethod } = await bodyOf(req, { paymentMethod: 'object' })
      const { paypalExpressCheckoutToken: token } = fieldsOf(paymentMethod, {
        paypalExpressCheckoutToken: 'string',
        eventSource: 'string',
        isPrimary: 'boolean',
        chargeAccountType: 'number',
      })
      const checkout = checkouts.get(token)
      if (checkout?.customer !== customer || !checkout.isApproved)
        throw refusal(422, { errors: { 'generic-error': ['PayPal hasn’t confirmed this account.'] }, isValid: false })
      checkouts.delete(token)
      const email = customer.email ?? 'paypal@example.com'
      addMethod(world, customer, { chargeAccountType: 1, email })
      return json({})
    })
}
