import { beforeEach, expect, test, vi } from 'vitest'
import { ApiClient, NoConnectionError, RefusedError } from '#core/network/index.ts'
import { SocialSignUp } from '#data/models/app-config.ts'
import { createSandbox, type Sandbox } from '#sandbox'
import { AuthRepository } from '../arrival/auth-repository.ts'
import { IdentityProviderClient } from './identity-provider-client.ts'
import type { ProviderPage } from './provider-page.ts'
import { SocialSignInService } from './social-sign-in-service.ts'

const origin = 'http://localhost'
const redirectUrl = `${origin}/signed-in.html`
const signup = new SocialSignUp({
  clientId: 'vixo-local',
  baseUrl: `${origin}/sandbox/identity`,
  tenant: 'vixo',
  redirectUrl,
})

let sandbox: Sandbox
let requests: URL[]

beforeEach(() => {
  sandbox = createSandbox()
  requests = []
  vi.stubGlobal('fetch', (...call: ConstructorParameters<typeof Request>) => sandbox.fetch(new Request(...call)))
})

/** Chooses an account on the provider's page; none cancels. */
const choosing = (account: string): ProviderPage => ({
  async visit(address) {
    const url = await address
    requests.push(new URL(url))
    const answer = await sandbox.fetch(new Request(url, { method: 'POST', body: new URLSearchParams({ account }) }))
    return answer.headers.get('location')
  },
})

const signIn = (page: ProviderPage, provider: 'Google' | 'Apple' = 'Google', from = { isClosed: false }) =>
  new SocialSignInService(
    new IdentityProviderClient(signup, 'local', page),
    new AuthRepository(new ApiClient(`${origin}/api/`)),
    { info: () => {}, error: () => {} },
  ).signIn(provider, from)

test('a provider vouches for its customers, and nothing of it stays on the device', async () => {
  expect(await signIn(choosing('greta@example.com'))).toMatchObject({ isNewUser: false, signUpType: 'Google' })
  expect(await signIn(choosing('noah@example.com'), 'Apple')).toMatchObject({ isNewUser: true, signUpType: 'Apple' })
  await expect(signIn(choosing('customer@example.com'))).rejects.toMatchObject({ reason: 'emailConflict' })

  const [first, second] = requests.map(({ searchParams }) => Object.fromEntries(searchParams))
  expect(first).toMatchObject({ p: 'B2C_1_Google_Login', scope: 'openid offline_access', prompt: 'login' })
  expect(second).toMatchObject({ p: 'B2C_1_Apple_Login' })
  expect(first!.nonce).not.toBe(second!.nonce)
  expect(localStorage.length + sessionStorage.length).toBe(0)
})

test('whoever leaves the provider’s page has changed their mind', async () => {
  expect(await signIn(choosing(''))).toBeNull()
  expect(await signIn({ visit: async () => null })).toBeNull()
  expect(await signIn(choosing('greta@example.com'), 'Google', { isClosed: true })).toBeNull()
})

test('an answer to somebody else’s question lets nobody in', async () => {
  const visit = async () => `${redirectUrl}?code=stolen&state=guessed`
  await expect(signIn({ visit })).rejects.toThrow('No matching state')
})

test.each([500, 'garbage'] as const)('a provider that answers with %s is no fault of the app', async (answer) => {
  sandbox.control.disturb('POST /sandbox/identity/*/token', { answer })
  await expect(signIn(choosing('greta@example.com'))).rejects.toBeInstanceOf(RefusedError)
})

test('a connection lost on the way back is told as such', async () => {
  const { visit } = choosing('greta@example.com')
  const losing: ProviderPage = {
    async visit(...call) {
      const answer = await visit(...call)
      sandbox.control.isOffline = true
      return answer
    },
  }
  await expect(signIn(losing)).rejects.toBeInstanceOf(NoConnectionError)
})
