import { NoConnectionError, RefusedError } from '#core/network/index.ts'
import type { SocialSignUp } from '#data/models/app-config.ts'
import type { Provider } from '../arrival/auth-repository.ts'
import type { ProviderPage } from './provider-page.ts'

const policies: Record<Provider, string> = { Google: 'B2C_1_Google_Login', Apple: 'B2C_1_Apple_Login' }

/** The provider's answer says nothing of who the customer is. */
class NoIdentityError extends RefusedError {}

/** Asks the identity provider who a customer is: by a code with PKCE, of which nothing is kept. */
export class IdentityProviderClient {
  constructor(
    private readonly signup: SocialSignUp,
    /** Follows the tenant in the provider's addresses. */
    private readonly domain: string,
    private readonly page: ProviderPage,
  ) {}

  /** Answers with an ID token, or with null when the customer has left the provider's page. */
  async authorize(provider: Provider): Promise<string | null> {
    const loading = this.#load(provider)
    const request = loading.then(({ client }) => client.createSigninRequest({ nonce: crypto.randomUUID() }))
    const address = request.then(({ url }) => url)
    const answer = await this.page.visit(address, this.signup.redirectUrl)
    if (!answer) return null
    const { client, ErrorResponse, ErrorTimeout } = await loading
    try {
      const { id_token } = await client.processSigninResponse(answer)
      if (!id_token) throw new Error('The identity provider has sent no ID token.')
      return id_token
    } catch (error) {
      if (error instanceof ErrorResponse && error.error === 'access_denied') return null
      // `fetch` fails with a type error when it gets no answer.
      throw error instanceof TypeError || error instanceof ErrorTimeout
        ? new NoConnectionError({ cause: error })
        : new NoIdentityError((error as Error).message, { cause: error })
    }
  }

  async #load(provider: Provider) {
    const { OidcClient, WebStorageStateStore, InMemoryWebStorage, ErrorResponse, ErrorTimeout } = await import(
      'oidc-client-ts'
    ).catch((cause) => {
      throw new NoConnectionError({ cause })
    })
    const { baseUrl, tenant, clientId, redirectUrl } = this.signup
    const address = `${baseUrl}/${tenant}.${this.domain}/oauth2/v2.0`
    const policy = policies[provider]
    const client = new OidcClient({
      authority: address,
      // Given here, so that nothing is looked up.
      metadata: {
        authorization_endpoint: `${address}/authorize`,
        token_endpoint: `${address}/token?p=${policy}`,
        end_session_endpoint: `${address}/logout`,
      },
      client_id: clientId,
      redirect_uri: redirectUrl,
      scope: 'openid offline_access',
      prompt: 'login',
      extraQueryParams: { p: policy },
      requestTimeoutInSeconds: 60,
      stateStore: new WebStorageStateStore({ store: new InMemoryWebStorage() }),
    })
    return { client, ErrorResponse, ErrorTimeout }
  }
}
