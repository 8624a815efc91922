import { expect, test } from 'vitest'
import { Caller, origin } from '../test-caller.ts'

const form = { 'content-type': 'application/x-www-form-urlencoded' }

// The example of the PKCE standard.
const verifier = 'dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk'
const request = {
  p: 'B2C_1_Google_Login',
  client_id: 'vixo-local',
  redirect_uri: `${origin}/signed-in.html`,
  response_type: 'code',
  scope: 'openid offline_access',
  state: 'a state',
  nonce: 'a nonce',
  code_challenge: 'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM',
  code_challenge_method: 'S256',
}
const provider = '/sandbox/identity/vixo.local/oauth2/v2.0'
const authorize = (changes = {}) => `${provider}/authorize?${new URLSearchParams({ ...request, ...changes })}`

async function choose(caller: Caller, account: string) {
  const body = new URLSearchParams({ account })
  const answer = await caller.sandbox.fetch(new Request(origin + authorize(), { method: 'POST', body }))
  return new URL(answer.headers.get('location')!).searchParams
}

const exchange = (caller: Caller, code: string, changes = {}) => {
  const { client_id, redirect_uri } = request
  const sent = { grant_type: 'authorization_code', code, redirect_uri, client_id, code_verifier: verifier, ...changes }
  return caller.call(`POST ${provider}/token?p=${request.p}`, `${new URLSearchParams(sent)}`, form)
}

test('a Google account signs in through the provider', async () => {
  const caller = new Caller()
  const signIn = async (account: string, secondsLater = 0) => {
    const { body } = await exchange(caller, (await choose(caller, account)).get('code')!)
    caller.time += secondsLater * 1000
    return caller.call('POST /api/login', {}, { authorization: `Bearer ${body.id_token}` })
  }
  expect((await signIn('greta@example.com')).body).toEqual({ userid: 1005, isNewUser: false, signUpType: 'Google' })
  expect((await signIn('nora@example.com')).body.isNewUser).toBe(true)
  expect((await signIn('nora@example.com')).body.isNewUser).toBe(false)
  expect(await signIn('customer@example.com')).toMatchObject({ status: 401, body: { resultCode: 12 } })

  const expired = await signIn('greta@example.com', 301)
  const elsewhere = new Caller()
  const foreign = await exchange(elsewhere, (await choose(elsewhere, 'greta@example.com')).get('code')!)
  const forged = await caller.call('POST /api/login', {}, { authorization: `Bearer ${foreign.body.id_token}` })
  for (const { status, body } of [expired, forged]) {
    expect(status).toBe(401)
    expect(body).not.toHaveProperty('resultCode')
  }

  const cancelled = await choose(caller, '')
  expect(cancelled.get('error')).toBe('access_denied')
  expect(cancelled.get('state')).toBe('a state')
})

test('the provider gives its codes and tokens to nobody else', async () => {
  const caller = new Caller()
  for (const changes of [
    { client_id: 'other' },
    { redirect_uri: 'https://example.com/signed-in.html' },
    { code_challenge: '' },
    { p: 'toString' },
  ])
    expect((await caller.call(`GET ${authorize(changes)}`)).status).toBe(400)

  const newCode = async () => (await choose(caller, 'greta@example.com')).get('code')!
  const refused = { status: 400, body: { error: 'invalid_grant' } }
  expect(await exchange(caller, await newCode(), { code_verifier: 'guessed' })).toEqual(refused)
  const code = await newCode()
  expect((await exchange(caller, code)).status).toBe(200)
  expect(await exchange(caller, code)).toEqual(refused)
})

test('reports of all services stand in one list, in order of arrival', async () => {
  const caller = new Caller()
  const { reports } = caller.sandbox.control
  const events = [{ event: 'Login Viewed', properties: { name: 'Zoë' } }, { event: 'Login Clicked' }]
  const data = Buffer.from(JSON.stringify(events)).toString('base64')
  await caller.call('POST /sandbox/analytics/track/?verbose=1', `data=${encodeURIComponent(data)}`, form)
  const crash = [{}, { type: 'event' }, { exception: { values: [{ type: 'TypeError', value: 'x is undefined' }] } }]
  await caller.call('POST /sandbox/crashes/api/1/envelope/', crash.map((part) => JSON.stringify(part)).join('\n'))
  await caller.call('POST /sandbox/phone/fraud-detection', { call: 'setUserId', userId: '1001' })
  const update = { email: 'customer@example.com', preferUserId: false, mergeNestedObjects: false }
  const path = 'POST /sandbox/messaging/api/users/update'
  expect((await caller.call(path, update)).body.code).toBe('BadApiKey')
  expect((await caller.call(path, update, { Api_Key: 'local-messaging-key' })).body.code).toBe('Success')

  expect(reports.map(({ service, name }) => `${service}: ${name}`)).toEqual([
    'product analytics: Login Viewed',
    'product analytics: Login Clicked',
    'crash reports: TypeError: x is undefined',
    'fraud detection: setUserId',
    'messaging: users/update',
  ])
  expect(reports[0]?.content).toEqual({ name: 'Zoë' })
})
