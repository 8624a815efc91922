import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { json } from '#core/values/index.ts'
import { SignInResult } from '#data/models/account.ts'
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
  expect(await market.store.read('filter_params', json)).toBeNull()
  expect(road.told).toEqual([
    [result.userid, undefined],
    ['User Logged In', { user_type: 'consumer', auth_type: 'email' }],
  ])
  arrival.close()
  await settled()
  expect(await road.user.hasStoredUser()).toBe(true)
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
