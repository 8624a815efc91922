import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { json } from '#core/values/index.ts'
import { SignInResult, UserAccount } from '#data/models/account.ts'
import { TestArrival } from './test-arrival.ts'

let market: TestMarketplace
let road: TestArrival

beforeEach(() => {
  market = new TestMarketplace()
  road = new TestArrival(market)
})

/** As far as "login" brings a customer. */
async function login(email?: string) {
  const { identifier, user } = market.control.signIn(email)
  await market.store.put('token', identifier)
  return new SignInResult({ userid: user.id })
}

test('a customer signs in', async () => {
  await market.store.put('filter_params', {})
  const result = await login()
  const arrival = road.open()
  expect(await arrival.signIn(result, 'email')).toBe(true)
  expect(await road.user.getStoredUserId()).toBe(result.userid)
  await expect.poll(() => road.attention.state.unreadMails).toBeGreaterThan(0)
  expect(await market.store.read('filter_params', json)).toBeNull()
  expect(road.told).toEqual([
    [result.userid, undefined],
    ['User Logged In', { user_type: 'consumer', auth_type: 'email' }],
  ])
  arrival.close()
  await settled()
  expect(await road.user.hasStoredUser()).toBe(true)
})

test.each([
  [true, []],
  [false, [['User Logged In', { user_type: 'consumer', auth_type: 'google' }]]],
])('a provider’s account is introduced first, and new here: %s', async (isNewUser, events) => {
  const result = (await login()).with({ isNewUser, signUpType: 'Google' })
  expect(await road.open().signIn(result, 'provider')).toBe(true)
  const to = ['analytics', 'fraudDetection', 'attribution']
  expect(road.told).toEqual([[result.userid, { isNew: isNewUser, to }], [result.userid, undefined], ...events])
})

test('an account that a provider creates remembers it', async () => {
  expect(await road.open().signUpWithProvider(await login())).toBe(true)
  expect(await road.user.getStoredUser()).toMatchObject({ isSocialLogin: true })
})

test('where another window has let in somebody else meanwhile, the app begins anew', async () => {
  await road.user.saveStoredUser(new UserAccount({ id: 7 }))
  void road.open().signIn(await login(), 'email')
  await expect.poll(() => road.told).toEqual([['begins anew']])
})

test('whoever declines the agreement may not go on, and nobody has been signed in', async () => {
  road.answer = async () => false
  const followed: unknown[] = []
  road.user.listen((user) => followed.push(user))
  expect(await road.open().signIn(await login('olivia@example.com'), 'email')).toBe(false)
  expect(followed).toEqual([])
  expect(road.told.map(([about]) => about)).not.toContain('User Logged In')
})

test.each([true, false])('a link waits until the agreement is answered, accepted: %s', async (hasAccepted) => {
  road.answer = async () => {
    expect(road.isHoldingLinks).toBe(true)
    return hasAccepted
  }
  expect(await road.open().signIn(await login('olivia@example.com'), 'email')).toBe(hasAccepted)
  expect(road.isHoldingLinks).toBe(false)
})

test('whoever has left before the marketplace answers is signed out', async () => {
  const arrival = road.open()
  const result = await login()
  arrival.close()
  await arrival.signIn(result, 'email').catch(() => {})
  await expect.poll(() => market.store.read('token')).toBeNull()
  expect(await road.user.hasStoredUser()).toBe(false)
})

test('whoever leaves before accepting is signed out, also without a connection', async () => {
  const arrival = road.open()
  let isAsked = false
  road.answer = () => {
    isAsked = true
    return new Promise(() => {})
  }
  void arrival.signIn(await login('olivia@example.com'), 'email')
  await expect.poll(() => isAsked).toBe(true)
  market.control.isOffline = true
  arrival.close()
  await expect.poll(() => road.user.hasStoredUser()).toBe(false)
  expect(await market.store.read('token')).toBeNull()
})

test('whoever is told that the sign-in has failed is not signed in', async () => {
  market.control.disturb('GET /api/user-agreements/*', { answer: 500 })
  await expect(road.open().signIn(await login(), 'email')).rejects.toThrow()
  expect(await road.user.hasStoredUser()).toBe(false)
  expect(await market.store.read('token')).toBeNull()
})

test('a sign-in that was given up has no say over the next one', async () => {
  const first = road.open()
  first.begin()
  expect(await road.open().signIn(await login(), 'phone')).toBe(true)
  first.close()
  await settled()
  expect(await road.user.hasStoredUser()).toBe(true)
})

test('a log-out that is answered late leaves the next customer in', async () => {
  const first = road.open()
  await login('olivia@example.com')
  first.begin()
  market.control.disturb('POST /api/logout', { delay: 5000 })
  first.close()
  await settled()
  expect(await road.open().signIn(await login(), 'email')).toBe(true)
  await market.clock.advance(5000)
  expect(await road.user.hasStoredUser()).toBe(true)
  expect(await market.store.read('token')).not.toBeNull()
})
