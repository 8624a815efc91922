/*
 * Checks who gets in and how: signed requests, identifiers, credentials, lock-outs, registration
 * and forgotten passwords. Each test starts with a caller of its own and talks to the routes as
 * the app would. Where time matters it moves the caller's clock, and where a person would step in
 * it uses the control panel. The order of calls within a test counts, since later ones build on
 * the state that earlier ones have left.
 */
import { expect, test } from 'vitest'
import { Caller } from '../test-caller.ts'

const customer = { userNameEmail: 'customer@example.com', password: 'correct horse' }

test('a signed request counts once, and only while it is fresh', async () => {
  // Computed by other implementations of the signature.
  const authorization =
    'MLV WVdVeE16QmlZVFprWVRGak5qRmpOelJtT1dKbE5qZ3lOMkZsTm1JMFl6UmpOMkkyTm1RNU4yTTRZVGs0WXpSaU1HVmlNemN6WkRVMVl6Z3lNV1V4TWc9PToxNzAwMDAwMDAwOjAxMjM0NTY3ODlhYmNkZWYwMTIzNDU2Nzg5YWJjZGVm'
  const caller = new Caller()
  // Sends the same header each time and moves only the clock, so the age of the signature is what
  // differs. The clock runs in milliseconds: 301 seconds later is 1,700,000,301,000.
  const send = async (secondsLater: number, body: object = customer, headers = { authorization }) => {
    caller.time = (1_700_000_000 + secondsLater) * 1000
    return caller.call('POST /api/login', body, headers)
  }
  expect((await send(0, { ...customer, password: 'correct house' })).status).toBe(401)
  // Too old and too far ahead are refused alike, a second beyond five minutes either way.
  expect((await send(301)).status).toBe(401)
  expect((await send(-301)).status).toBe(401)
  expect((await send(0, customer, { authorization: 'MLV' })).status).toBe(401)
  // The refused tries before have not used the signature up; the first accepted one does.
  expect((await send(299)).status).toBe(200)
  const replay = await send(299)
  expect(replay.status).toBe(401)
  // A wrong password is answered with a `resultCode`. Without one, the refusal must be about the
  // signature, and not about the credentials.
  expect(replay.body).not.toHaveProperty('resultCode')
})

test('an identifier tells who is calling, from the sign-in to the log-out', async () => {
  const caller = new Caller()
  expect((await caller.call('POST /api/graphql', {})).status).toBe(400)
  await caller.call('GET /api/countries')
  const visitor = caller.identifier
  await caller.call('GET /api/countries')
  // A visitor keeps the identifier from one call to the next, while signing in replaces it.
  expect(caller.identifier).toBe(visitor)
  expect(await caller.call('GET /api/mail/status')).toEqual({ status: 401, body: { url: '/api/login' } })

  const { userid } = (await caller.signIn(customer)).body
  const signedIn = caller.identifier
  expect(signedIn).not.toBe(visitor)
  expect((await caller.call('GET /api/users/current')).body.user).toMatchObject({ id: userid, password: null })
  expect((await caller.call(`GET /api/users/${userid}/phones`)).status).toBe(200)
  // Being signed in is not enough: the id in the path has to be the customer's own.
  expect((await caller.call(`GET /api/users/${userid + 1}/phones`)).status).toBe(403)

  expect((await caller.call('POST /api/logout')).status).toBe(200)
  // Puts the old identifier back by hand, to show that the log-out has ended it in the sandbox and
  // that the caller hasn't merely forgotten it.
  caller.identifier = signedIn
  expect((await caller.call('GET /api/users/current')).status).toBe(401)
})

// Rows hold the credentials, the status and the part of the body that has to match. Capitals in an
// email make no difference. A wrong password and an unknown email both give code 1, so the answer
// doesn't tell which emails have accounts.
test.each([
  [{ userNameEmail: 'Customer@Example.com', password: 'correct horse' }, 200, { userid: 1001, isNewUser: false }],
  [{ userNameEmail: 'customer@example.com', password: 'wrong' }, 401, { resultCode: 1 }],
  [{ userNameEmail: 'nobody@example.com', password: 'correct horse' }, 401, { resultCode: 1 }],
  [{ userNameEmail: 'greta@example.com', password: 'correct horse' }, 401, { resultCode: 13, signUpType: 'Google' }],
  [{ userNameEmail: 'adam@example.com', password: 'correct horse' }, 401, { resultCode: 14, signUpType: 'Apple' }],
  [{ phoneNumber: '12025550143', pin: '4321' }, 200, { userid: 1003, resultCode: 8 }],
  [{ phoneNumber: '442079460018', pin: '1234' }, 401, { resultCode: 1 }],
  [{ phoneNumber: '12025550101', pin: '4321' }, 401, { resultCode: 9 }],
  [{ phoneNumber: '12025550143' }, 401, { resultCode: 7 }],
])('signing in with %o', async (credentials, status, body) => {
  expect(await new Caller().signIn(credentials)).toMatchObject({ status, body })
})

test('five wrong tries lock an account for ten minutes, or until a person opens it', async () => {
  const caller = new Caller()
  const lockOut = async () => {
    for (let tries = 0; tries < 5; tries++)
      expect((await caller.signIn({ ...customer, password: 'wrong' })).body.resultCode).toBe(1)
    // Even the right password is refused now, with a code that differs from that of a wrong one.
    expect((await caller.signIn(customer)).body.resultCode).toBe(2)
  }
  await lockOut()
  // Exactly ten minutes are enough, with nothing left over.
  caller.time += 10 * 60_000
  expect((await caller.signIn(customer)).status).toBe(200)

  // Again it takes five tries to lock the account, so the sign-in above has set the count back to
  // zero.
  await lockOut()
  // The clock stands still here, so it is the panel alone that opens the account.
  caller.sandbox.control.choose('Customers', 'customer@example.com', 'account', 'open')
  expect((await caller.signIn(customer)).status).toBe(200)
})

test('somebody registers, accepts the agreement and changes the account', async () => {
  const caller = new Caller()
  const register = (email: string, password = 'long enough') =>
    caller.call('POST /api/users', { user: { email, password, registrationType: '' } })
  const refused = { status: 422, body: { isValid: false } }
  // The spread isn't deep: this `body` replaces the one in `refused`, so `isValid` goes unchecked
  // here.
  expect(await register('customer@example.com')).toMatchObject({
    ...refused,
    body: { errors: { username: ['EmailAlreadyInUse'] } },
  })
  expect((await register('greta@example.com')).body.user.resultCode).toBe('AccountAlreadyRegisteredWithGoogle')
  expect((await register('new@example.com', 'short')).body.user.resultCode).toBe('FailedValidation')

  // The same email was refused a moment ago for its short password, which must not have left an
  // account behind.
  const { user } = (await register('new@example.com')).body
  const agreement = { userAgreement: { id: user.id, userId: user.id, accepted: true, eventSource: 'Unknown' } }
  expect((await caller.call(`GET /api/user-agreements/${user.id}`)).body.userAgreement.accepted).toBe(false)
  expect(await caller.call('POST /api/user-agreements', agreement)).toEqual({ status: 200, body: agreement })
  // The agreement can be accepted once; a second time is a conflict.
  expect((await caller.call('POST /api/user-agreements', agreement)).status).toBe(409)

  const change = (changes: object) => caller.call(`PUT /api/user/${user.id}`, { ...user, ...changes })
  expect(await change({ email: 'customer@example.com' })).toMatchObject(refused)
  expect(await change({ username: 'CLARA' })).toMatchObject(refused)
  expect(await change({ pin: '123' })).toMatchObject(refused)
  expect((await change({ name: 'Nell', pin: '2468' })).body).toMatchObject({
    name: 'Nell',
    password: null,
    pin: '2468',
  })
  // `user` still dates from the registration and doesn't carry the new pin, so this shows that
  // saving without it keeps the stored one.
  expect((await change({ name: 'Nell' })).body.pin).toBe('2468')
  expect((await caller.signIn({ userNameEmail: 'new@example.com', password: 'long enough' })).status).toBe(200)
})

test('a forgotten password is replaced through the link in the mail, which works once', async () => {
  const caller = new Caller()
  const forget = (email: string) => caller.call('POST /api/forgotPassword', { email })
  expect((await forget('nobody@example.com')).status).toBe(404)
  // This account signs in through Apple and has no password to replace, so the answer names the
  // provider by number.
  expect(await forget('adam@example.com')).toEqual({ status: 403, body: { socialLoginProviderType: 2 } })

  await forget('customer@example.com')
  // Takes the link from the latest report, so nothing else may report between the request and this
  // line.
  const { link } = caller.sandbox.control.reports.at(-1)!.content as { link: string }
  const save = (password: string) =>
    caller.call(`POST ${link}`, `password=${password}`, { 'content-type': 'application/x-www-form-urlencoded' })
  expect((await save('a+new+one')).status).toBe(200)
  expect((await save('another+one')).status).toBe(400)
  expect((await caller.signIn({ ...customer, password: 'a new one' })).status).toBe(200)
})
