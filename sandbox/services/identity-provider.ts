import { createHash, generateKeyPairSync, randomUUID } from 'node:crypto'
import { Hono, type HonoRequest } from 'hono'
import { cors } from 'hono/cors'
import { html } from 'hono/html'
import { sign, verify } from 'hono/jwt'
import type { Provider } from '../marketplace/customers.ts'
import { agreed } from '../settings.ts'
import { webPage } from '../web-page.ts'
import type { World } from '../world.ts'

interface VerifiedAccount {
  email: string
  provider: Provider
}

const policies: Record<string, Provider> = { B2C_1_Google_Login: 'Google', B2C_1_Apple_Login: 'Apple' }
const newcomers: Record<Provider, string> = { Google: 'nora@example.com', Apple: 'noah@example.com' }
const issuer = 'https://identity.vixo.example/v2.0/'
const tokenLifetime = 300
const algorithm = 'ES256'

/** Signs people in with their Google or Apple account: the code flow with PKCE, and a page with accounts to choose. */
export class IdentityProvider {
  readonly #keys = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  /** What each code stands for. A code serves once. */
  readonly #codes = new Map<string, { request: Record<string, string>; email: string }>()

  constructor(private readonly world: World) {}

  /** For the marketplace: who the token speaks of. Rejects one that isn't ours, isn't for the app, or is too old. */
  async verify(token: string): Promise<VerifiedAccount> {
    const key = this.#keys.publicKey.export({ format: 'jwk' })
    // The marketplace's own clock counts, so the dates are compared here.
    const options = { alg: algorithm, iss: issuer, aud: agreed.identityClient.id, exp: false, iat: false } as const
    const claims = await verify(token, { ...key, kty: 'EC', alg: algorithm }, options)
    if (claims.exp! < this.world.clock.now() / 1000) throw new Error('The token has expired.')
    return { email: String(claims.email), provider: policies[String(claims.tfp)]! }
  }

  get routes() {
    const authorize = '/sandbox/identity/:directory/oauth2/v2.0/authorize'
    const token = '/sandbox/identity/:directory/oauth2/v2.0/token'
    return new Hono()
      .get(authorize, (context) => {
        const fault = faultOf(context.req)
        if (fault) return context.html(webPage('This sign-in can’t go on', html`<p>${fault}</p>`), 400)
        return context.html(this.#accountsPage(policies[context.req.query('p')!]!))
      })
      .post(authorize, async (context) => {
        const fault = faultOf(context.req)
        if (fault) return context.text(fault, 400)
        const { account } = await context.req.parseBody()
        const request = context.req.query()
        const back = new URL(request.redirect_uri!)
        if (request.state) back.searchParams.set('state', request.state)
        if (typeof account === 'string' && account) {
          const code = randomUUID()
          this.#codes.set(code, { request, email: account })
          back.searchParams.set('code', code)
        } else {
          back.searchParams.set('error', 'access_denied')
          back.searchParams.set('error_description', 'The user has cancelled signing in.')
        }
        return context.redirect(back.href)
      })
      .use(token, cors())
      .post(token, async ({ req, json }) => {
        const form = (await req.parseBody()) as Record<string, string>
        const code = this.#codes.get(form.code ?? '')
        this.#codes.delete(form.code ?? '')
        const isRight =
          form.grant_type === 'authorization_code' &&
          code?.request.p === req.query('p') &&
          code?.request.client_id === form.client_id &&
          code?.request.redirect_uri === form.redirect_uri &&
          code?.request.code_challenge ===
            createHash('sha256')
              .update(form.code_verifier ?? '')
              .digest('base64url')
        if (!code || !isRight) return json({ error: 'invalid_grant' }, 400)
        return json({
          id_token: await this.#idToken(code.email, code.request),
          access_token: randomUUID(),
          refresh_token: randomUUID(),
          token_type: 'Bearer',
          expires_in: tokenLifetime,
        })
      })
  }

  #idToken(email: string, { nonce, p }: Record<string, string>) {
    const now = Math.floor(this.world.clock.now() / 1000)
    const sub = createHash('sha256').update(email).digest('hex').slice(0, 32)
    return sign(
      { iss: issuer, aud: agreed.identityClient.id, sub, email, nonce, tfp: p, iat: now, exp: now + tokenLifetime },
      { ...this.#keys.privateKey.export({ format: 'jwk' }), kty: 'EC', alg: algorithm },
      algorithm,
    )
  }

  #accountsPage(provider: Provider) {
    const own = this.world.customers.all.filter((customer) => customer.provider === provider).map(({ email }) => email)
    const emails = new Set([...own, newcomers[provider], 'customer@example.com'])
    return webPage(
      `Sign in with ${provider}`,
      html`<form method="post">
        ${[...emails].map((email) => html`<button name="account" value="${email}">${email}</button>`)}
        <button class="quiet">Cancel</button>
      </form>`,
    )
  }
}

/** What is wrong with a request for a code, if anything. Such a request never leads back to the address it gives. */
function faultOf(request: HonoRequest) {
  const query = request.query()
  if (query.client_id !== agreed.identityClient.id) return 'Unknown client.'
  if (query.redirect_uri !== new URL(agreed.identityClient.redirectPath, request.url).href)
    return 'Unknown redirect address.'
  if (!Object.hasOwn(policies, query.p ?? '')) return 'Unknown policy.'
  if (query.response_type !== 'code' || !query.scope?.split(' ').includes('openid'))
    return 'Only codes for an ID token.'
  if (!query.code_challenge || query.code_challenge_method !== 'S256') return 'PKCE is missing.'
}
