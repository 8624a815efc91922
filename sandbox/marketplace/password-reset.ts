import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { html } from 'hono/html'
import { webPage } from '../web-page.ts'
import { bodyOf, refusal } from '../wire.ts'
import type { World } from '../world.ts'
import { isPassword } from './accounts.ts'
import type { Customer } from './customers.ts'

/** The mail for a forgotten password, and the page that its link opens. */
export function passwordReset(world: World) {
  const links = new Map<string, Customer>()

  const page = (message: string, form?: unknown) => webPage('New password', html`<p>${message}</p>`, form)

  return new Hono()
    .post('/api/forgotPassword', async ({ req, json }) => {
      const { email } = await bodyOf(req, { email: 'string' })
      const customer = world.customers.withEmail(email)
      if (!customer) throw refusal(404, { message: 'Nobody has this e-mail address.' })
      if (customer.provider) throw refusal(403, { socialLoginProviderType: customer.provider === 'Google' ? 1 : 2 })
      const key = randomUUID()
      links.set(key, customer)
      world.reports.add('mail', 'Set a new password', { to: customer.email, link: `/sandbox/reset-password/${key}` })
      return json({ email })
    })
    .get('/sandbox/reset-password/:key', (context) => {
      const customer = links.get(context.req.param('key'))
      if (!customer) return context.html(page('This link was used before. Ask for a new one.'), 404)
      return context.html(
        page(
          `For ${customer.email}, 8 to 30 characters.`,
          html`<form method="post">
            <input
              name="password"
              type="password"
              autocomplete="new-password"
              aria-label="New password"
              minlength="8"
              maxlength="30"
              required
              autofocus
            />
            <button>Save</button>
          </form>`,
        ),
      )
    })
    .post('/sandbox/reset-password/:key', async (context) => {
      const customer = links.get(context.req.param('key'))
      const password = String((await context.req.parseBody()).password)
      if (!customer || !isPassword(password)) return context.html(page('That did not work. Ask for a new link.'), 400)
      Object.assign(customer, { password, wrongTries: 0, lockedUntil: 0 })
      links.delete(context.req.param('key'))
      return context.html(page('Saved. You can sign in with it now.'))
    })
}
