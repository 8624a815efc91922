import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { json } from '#core/values/index.ts'
import { SignInResult } from '#data/models/account.ts'
import { LogOut } from '../session/log-out.ts'
import { StoredUser } from '../session/stored-user.ts'
import { UserAgreements } from '../session/user-agreements.ts'
import { Arrival } from './arrival.ts'
import { UserAccounts } from './user-accounts.ts'

let market: TestMarketplace
let user: StoredUser
/** What the outside services were told, in order. */
let told: unknown[]
/** What the customer does in the agreement's dialog. */
let answer: () => Promise<boolean>

beforeEach(() => {
  market = new TestMarketplace()
  user = new StoredUser(market.store)
  told = []
  answer = async () => true
})

function arrive() {
  return new Arrival({
    store: market.store,
    accounts: new UserAccounts(market.api),
    user,
    agreements: new UserAgreements(market.api, 'android'),
    agreementRequest: { ask: () => answer() },
    logOut: new LogOut(market.api, user),
    reports: {
      assignUser: ({ id }, to) => void told.push([id, to]),
      unAssignUser: () => {},
    },
    analytics: { trackEvent: (name, properties) => void told.push([name, properties]) },
    logger: { info: () => {}, error: () => {} },
  })
}

/** As far as "login" brings a customer. */
async function login(email?: string) {
  const { identifier, user } = market.control.signIn(email)
  await market.store.put('token', identifier)
  return new SignInResult({ userid: user.id })
}

test('a customer signs in', async () => {
  await market.store.put('filter_params', {})
  const result = await login()
  const arrival = arrive()
  expect(await arrival.signIn(result, 'email')).toBe(true)
  expect(await user.getStoredUserId()).toBe(result.userid)
  expect(await market.store.read('filter_params', json)).toBeNull()
  expect(told).toEqual([
    [result.userid, undefined],
    ['User Logged In', { user_type: 'consumer', auth_type: 'email' }],
  ])
  arrival.close()
  await settled()
  expect(await user.hasStoredUser()).toBe(true)
})

test('whoever leaves before accepting is signed out, also without a connection', async () => {
  const arrival = arrive()
  answer = () => new Promise(() => {})
  void arrival.signIn(await login('olivia@example.com'), 'email')
  await expect.poll(() => user.hasStoredUser()).toBe(true)
  market.control.isOffline = true
  arrival.close()
  await expect.poll(() => user.hasStoredUser()).toBe(false)
  expect(await market.store.read('token')).toBeNull()
})

test('a sign-in that has failed halfway has no say over the next one', async () => {
  const first = arrive()
  market.control.disturb('GET /api/user-agreements/*', { answer: 500, times: 1 })
  await expect(first.signIn(await login(), 'email')).rejects.toThrow()
  expect(await arrive().signIn(await login(), 'phone')).toBe(true)
  first.close()
  await settled()
  expect(await user.hasStoredUser()).toBe(true)
})
