import { beforeEach, expect, test } from 'vitest'
import { ApiError, NotFoundError, UnauthorizedError } from './api-errors.ts'
import { computeLoginSignature } from './login-signature.ts'
import { signingLogins } from './login-signing.ts'
import { path } from './path.ts'
import { TestMarketplace } from './test-marketplace.ts'

const credentials = { userNameEmail: 'customer@example.com', password: 'correct horse' }

let market: TestMarketplace
beforeEach(() => {
  market = new TestMarketplace()
})

test.each([
  [path`users/${7}/phones`, 'users/7/phones'],
  [path`mail/inbox/list/${'12,15'}`, 'mail/inbox/list/12,15'],
  [path`arranged-chats/${'../users/7?x=1#y'}`, 'arranged-chats/..%2Fusers%2F7%3Fx%3D1%23y'],
])('a value stays one step of the path: %s', (built, expected) => {
  expect(built).toBe(expected)
})

test('a value of dots leads to no other call', async () => {
  await market.signIn()
  await expect(market.api.get(path`mail/x/${'..'}/status`)).rejects.toBeInstanceOf(NotFoundError)
})

test('the signature is the one that the marketplace computes', () => {
  const token = computeLoginSignature('local-signing-secret', {
    method: 'POST',
    path: '/api/login',
    contentType: 'application/json',
    body: JSON.stringify(credentials),
    timestamp: 1700000000,
    nonce: '0123456789abcdef0123456789abcdef',
  })
  expect(token).toBe(
    'WVdVeE16QmlZVFprWVRGak5qRmpOelJtT1dKbE5qZ3lOMkZsTm1JMFl6UmpOMkkyTm1RNU4yTTRZVGs0WXpSaU1HVmlNemN6WkRVMVl6Z3lNV1V4TWc9PToxNzAwMDAwMDAwOjAxMjM0NTY3ODlhYmNkZWYwMTIzNDU2Nzg5YWJjZGVm',
  )
})

test.each([
  ['login', { userNameEmail: 'a', password: 'b' }, true],
  ['users/7/pin', { phoneNumber: '1', pin: '2' }, true],
  ['login', { userNameEmail: 'a', password: null, phoneNumber: '1', pin: '2' }, true],
  ['login', { userNameEmail: 'a' }, false],
  ['login', { userNameEmail: 'a', password: null }, false],
  ['users/7/pin', { pin: '2' }, false],
  ['users/7/phones', { phoneNumber: '1' }, false],
  ['users/7/phones', ['userNameEmail', 'password'], false],
  ['mail', { userNameEmail: 'a', password: 'b' }, false],
])('%s with %j: signed is %s', async (path, body, isSigned) => {
  const address = `http://localhost/api/${path}`
  const headers: Record<string, string> = { 'content-type': 'application/json' }
  await signingLogins('secret', market.clock).onRequest?.({
    number: 1,
    method: 'POST',
    path,
    address,
    headers,
    body: JSON.stringify(body),
  })
  expect(headers.authorization?.startsWith('MLV ') ?? false).toBe(isSigned)
})

test('a phone whose clock is wrong signs in, once a reply has told the time', async () => {
  market.phoneIsAhead = 10 * 60_000
  const credentials = { userNameEmail: 'customer@example.com', password: 'correct horse' }
  await market.api.get('countries')
  expect(await market.api.post('login', credentials)).toMatchObject({ status: 200 })
})

test('a visitor signs in and is known from then on', async () => {
  await market.clock.advance(3_600_000)
  await market.api.get('countries')
  const visitor = await market.store.read('token')
  expect(visitor).not.toBeNull()
  await market.api.get('countries')
  expect(await market.store.read('token')).toBe(visitor)
  await expect(market.api.get('users/current')).rejects.toBeInstanceOf(UnauthorizedError)

  await market.api.post('login', credentials)
  expect((await market.api.get('users/current')).body).toMatchObject({ user: { email: credentials.userNameEmail } })
})

test.each([
  ['sign-in', 'login', credentials],
  ['registration', 'users', { user: { email: 'new@example.com', password: 'battery staple', registrationType: '' } }],
])('a %s counts, whatever other calls are answered before it', async (_, address, content) => {
  market.control.disturb(`POST /api/${address}`, { delay: 1000 })
  const signedIn = market.api.post(address, content)
  await market.api.get('countries')
  await market.clock.advance(1000)
  await signedIn
  const email = address === 'login' ? credentials.userNameEmail : 'new@example.com'
  expect((await market.api.get('users/current')).body).toMatchObject({ user: { email } })
})

test('a sign-in that somebody was tired of waiting for changes nothing once they are in by another one', async () => {
  market.control.disturb('POST /api/login', { delay: 1000, times: 1 })
  const late = market.api.post('login', { userNameEmail: 'olivia@example.com', password: 'correct horse' })
  const refused = expect(late).rejects.toBeInstanceOf(ApiError)
  await market.api.post('login', credentials)
  await market.clock.advance(1000)
  await refused
  expect((await market.api.get('users/current')).body).toMatchObject({ user: { email: credentials.userNameEmail } })
})

test('replies to older calls bring no older identifier back', async () => {
  market.control.disturb('GET /api/countries', { delay: 1000 })
  const sent = market.api.get('countries')
  await market.clock.advance(0)
  await market.api.post('login', credentials)
  const customer = await market.store.read('token')
  await market.clock.advance(1000)
  await sent
  expect(await market.store.read('token')).toBe(customer)

  const sentBeforeLogOut = market.api.get('countries')
  await market.clock.advance(0)
  await market.store.remove('token')
  await market.clock.advance(1000)
  await sentBeforeLogOut
  expect(await market.store.read('token')).toBeNull()
})

test('a sign-in that the marketplace ended ends here once, whoever notices', async () => {
  await market.signIn()
  await market.api.post('logout')
  const calls = ['users/current', 'mail/status', 'users/current'].map((call) => market.api.get(call))
  for (const call of await Promise.allSettled(calls)) expect(call).toMatchObject({ reason: { code: 401 } })
  expect(market.endedSignIns).toBe(1)
  expect(market.logged).toEqual([])
})

test.each([
  [500, { url: '/api/login' }],
  [401, { resultCode: 1 }],
])('a call that fails with %i %j leaves the customer signed in', async (answer, body) => {
  await market.signIn()
  market.control.disturb('GET /api/mail/status', { answer, body })
  await market.api.get('mail/status').catch(() => {})
  expect(market.endedSignIns).toBe(0)
  expect(market.logged).toHaveLength(1)
})

test('a late refusal from before a sign-in ends nothing', async () => {
  await market.signIn()
  await market.api.post('logout')
  market.control.disturb('GET /api/mail/status', { delay: 1000 })
  const late = market.api.get('mail/status').catch((error) => error)
  await market.clock.advance(0)
  await market.signIn()
  await market.clock.advance(1000)
  expect(await late).toBeInstanceOf(UnauthorizedError)
  expect(market.endedSignIns).toBe(0)
})

test('an unexpected failure goes to the log, without any secret', async () => {
  const secrets = { cvvCode: '123', fullNumber: '4242', paymentData: { data: 'w1' }, authKey: 'k1' }
  const body = { phoneNumber: '1', payment: { list: [{ ...secrets, amount: 5 }] }, pin: '4711' }
  market.control.disturb('/api/users/7/offers', { answer: 500, body: { paypal: { token: 'EC-1' }, message: 'Oh' } })
  await market.api.post('users/7/offers', body, null, { query: { token: 'abc', a: 1 } }).catch(() => {})
  const [line = ''] = market.logged
  expect(line.slice(0, line.indexOf('stacktrace: '))).toMatchInlineSnapshot(`
    "Request error: http://localhost/api/users/7/offers?token=*****&a=1
    Request parameters: {"phoneNumber":"*****","payment":{"list":[{"cvvCode":"*****","fullNumber":"*****","paymentData":"*****","authKey":"*****","amount":5}]},"pin":"*****"}
    Response error: {"paypal":{"token":"*****"},"message":"Oh"}
    Response error code: 500
    Response error message: 
    Response error headers: {"content-type":"application/json","date":"Thu, 01 Jan 1970 00:00:00 GMT"}
    Response error request: {"method":"POST","address":"http://localhost/api/users/7/offers?token=*****&a=1","headers":{"content-type":"application/json","authorization":"*****","user-agent":"VixoConsumerApp/4.2.0+512 Android/14"},"body":{"phoneNumber":"*****","payment":{"list":[{"cvvCode":"*****","fullNumber":"*****","paymentData":"*****","authKey":"*****","amount":5}]},"pin":"*****"}}
    Response error "
  `)
  expect(line).not.toMatch(/4711|123|4242|w1|k1|EC-1|abc/)
})

test('nothing that customers sign in or pay with, and no key, reaches the log', async () => {
  const names = ['password', 'pin', 'cvvCode', 'cvnNumber', 'securityCode', 'cardNumber', 'fullNumber', 'paymentData']
  names.push(
    'token',
    'checkoutComToken',
    'paypalExpressCheckoutToken',
    'apiKey',
    'authKey',
    'publishKey',
    'subscribeKey',
  )
  const secret = 'hidden "& too'
  const secrets = Object.fromEntries(names.map((name) => [name, secret]))
  const page = `The request was ${JSON.stringify(secrets)}, <b>hidden &quot;&amp; too</b>, ${encodeURIComponent(secret)}`
  market.control.disturb('/api/users/7', { answer: 500, body: { list: [secrets], page } })
  await market.api.post('users/7', { of: secrets }, null, { query: secrets }).catch(() => {})
  expect(market.logged).toHaveLength(1)
  expect(market.logged[0]).not.toContain('hidden')
})

test.each([
  ['mail/outbox', { subject: 'hidden', body: '<p>hidden</p>', inReferenceToMailId: '12' }],
  ['0.0.1/chats/12/feedback', { rating: 12, review: 'hidden' }],
  ['users/7/technical-feedbacks', { technicalFeedback: { sessionId: 12, comment: 'hidden' } }],
  ['v2/best-match/responses', { answers: [{ questionId: 12, value: 'hidden' }] }],
  ['login', { userNameEmail: 'hidden', visit: 12 }],
  ['Call', { listingId: 12, phoneNumber: 'hidden' }],
  ['users/7/phones', { userPhone: { phoneId: 12, number: 'hidden', extension: 'hidden' } }],
  ['user/7', { id: 12, email: 'hidden', firstName: 'hidden', lastName: 'hidden', birthDate: 'hidden' }],
  [
    'users/7/payment-methods/cards/12',
    {
      creditCard: {
        id: 12,
        nameOnAccount: 'hidden',
        address: { addressLine1: 'hidden', addressLine2: 'hidden', city: 'hidden', postalCode: 'hidden' },
      },
    },
  ],
])('what customers write in %s stays out of the log, and the rest is there', async (call, body) => {
  market.control.disturb(`/api/${call}`, { answer: 500, body: { message: `Not taken: ${JSON.stringify(body)}` } })
  await market.api.post(call, body).catch(() => {})
  expect(market.logged[0]).not.toContain('hidden')
  expect(market.logged[0]).toMatch(/Request parameters: .*12.*Response error request: .*12/s)
})

test.each([
  ['v2/logs', 500, 0],
  ['users/7/prequalified-offers', 404, 0],
  ['users/7/prequalified-offers', 500, 1],
  ['login', 401, 0],
  ['login', 400, 1],
])('%s failing with %i is logged %i times', async (call, answer, times) => {
  market.control.disturb(`/api/${call}`, { answer })
  await market.api.get(call).catch(() => {})
  expect(market.logged).toHaveLength(times)
})

test('offline nothing is logged', async () => {
  await market.connectivity.start()
  market.control.isOffline = true
  market.phone.connectivity.happen('none')
  await market.clock.advance(0)
  await market.api.get('countries').catch(() => {})
  expect(market.logged).toEqual([])
})
