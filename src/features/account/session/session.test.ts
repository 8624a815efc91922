import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { path } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { json } from '#core/values/index.ts'
import { NoStoredUserError, StoredUser } from '#data/customer/stored-user.ts'
import { UserAccount } from '#data/models/account.ts'
import { AuthRepository } from '../arrival/auth-repository.ts'
import { LogOut } from './log-out.ts'
import { UserAgreements } from './user-agreements.ts'

let market: TestMarketplace
let user: StoredUser
let logOut: LogOut
/** The pages with which the app has begun anew. */
let begun: (readonly string[])[]
/** How often outside services were told that nobody is signed in. */
let forgotten: number
/** Comes with their clients. */
let telling: Promise<void>

beforeEach(() => {
  market = new TestMarketplace()
  begun = []
  forgotten = 0
  telling = Promise.resolve()
  start(market.store)
})

function unAssignUser() {
  forgotten++
  return telling
}

function start(store: SecuredStore) {
  user = new StoredUser(store)
  const reports = { unAssignUser }
  logOut = new LogOut({ api: market.api, user, store, reports, beginAnew: (pages) => void begun.push(pages) })
}

test('a customer is remembered without password and PIN', async () => {
  expect(await user.hasStoredUser()).toBe(false)
  await expect(user.getStoredUserId()).rejects.toBeInstanceOf(NoStoredUserError)

  await user.saveStoredUser(new UserAccount({ id: 7, email: 'a@example.com', password: 'secret', pin: '2468' }))
  expect(await user.getStoredUser()).toMatchObject({ email: 'a@example.com', password: null, pin: null })
  await user.saveStoredUser(new UserAccount({ id: 7, email: 'b@example.com' }))
  expect(await user.getStoredUserId()).toBe(7)
})

test('a late answer changes only the customer whom it is about, and signs nobody in', async () => {
  const followed: (string | null | undefined)[] = []
  user.listen((user) => followed.push(user?.firstName))
  await user.saveStoredUser(new UserAccount({ id: 7, firstName: 'Ann', isSocialLogin: true }))
  const answer = new UserAccount({ id: 7, firstName: 'Anna', pin: '2468' })
  expect(await user.change(7, () => answer)).toEqual(answer.with({ isSocialLogin: true, pin: null }))
  expect(await user.change(8, (user) => user.with({ firstName: 'Bea' }))).toBeNull()
  await market.beVisitor()
  expect(await user.change(7, (user) => user.with({ firstName: 'Ann' }))).toBeNull()
  expect(await user.getStoredUser()).toBeNull()
  expect(followed).toEqual(['Ann', 'Anna', undefined])
})

test('a phone that is full keeps nobody out', async () => {
  market.phone.vault.set = () => Promise.reject(new Error('The store is full.'))
  await user.saveStoredUser(new UserAccount({ id: 7, firstName: 'Ann' }))
  expect(await user.change(7, (user) => user.with({ firstName: 'Anna' }))).toMatchObject({ firstName: 'Anna' })
  expect(user.state).toMatchObject({ firstName: 'Anna' })
})

test('a log-out ends the session first, then forgets the customer, and only them', async () => {
  await market.signIn()
  await market.store.put('favorite_filters_sort_type', 'nameAZ')
  await market.store.put('filter_params', { topRated: true })
  await market.store.put('drafts', { 7: {} })
  await market.store.put('onboarding_status', 1)
  await market.store.put('client_uuid', 'this device')

  void logOut.logOut()
  await expect.poll(() => begun).toEqual([['home']])
  const store = new SecuredStore(market.phone.vault)
  start(store)
  expect(await user.hasStoredUser()).toBe(false)
  expect(await store.read('token')).toBeNull()
  expect(await store.read('favorite_filters_sort_type')).toBeNull()
  expect(await store.read('filter_params', json)).toBeNull()
  expect(await store.read('drafts', json)).toBeNull()
  expect(await store.read('onboarding_status')).toBe(1)
  expect(await store.read('client_uuid')).toBe('this device')

  // Outside services hear of it at the first start that lasts until their clients are there, whoever is in by then.
  telling = new Promise(() => {})
  await logOut.finishLeaving()
  await store.put('token', 'the next one')
  await user.saveStoredUser(new UserAccount({ id: 8 }))
  telling = Promise.resolve()
  for (let start = 0; start < 2; start++) await logOut.finishLeaving()
  expect(forgotten).toBe(2)
  expect(await store.read('token')).toBe('the next one')
})

test('a browser that is full lets customers go', async () => {
  await market.signIn()
  vi.spyOn(localStorage, 'setItem').mockImplementationOnce(() => {
    throw new DOMException('The store is full.', 'QuotaExceededError')
  })
  void logOut.logOut()
  await expect.poll(() => begun).toEqual([['home']])
})

test('nothing that a customer has begun goes on in the name of the next one', async () => {
  await market.signIn()
  void logOut.logOut()
  await expect.poll(() => begun).toHaveLength(1)
  await new SecuredStore(market.phone.vault).put('token', market.control.signIn('olivia@example.com').identifier)
  let isSent = false
  void market.api.get('users/current').finally(() => {
    isSent = true
  })
  await settled()
  expect(isSent).toBe(false)
})

test('a sign-in that the end of the app has cut off is ended at the next start, a whole one is not', async () => {
  const { userid } = await new AuthRepository(market.api).loginWithCredentials('customer@example.com', 'correct horse')
  const account = path`users/${userid}`
  expect((await market.api.get(account)).status).toBe(200)
  await logOut.finishLeaving()
  expect(await market.store.read('token')).toBeNull()

  await new AuthRepository(market.api).loginWithCredentials('customer@example.com', 'correct horse')
  await user.saveStoredUser(new UserAccount({ id: userid }))
  await logOut.finishLeaving()
  expect((await market.api.get(account)).status).toBe(200)
})

test.each([204, 500])('a log-out answered with %i changes nothing', async (answer) => {
  await market.signIn()
  market.control.disturb('POST /api/logout', { answer })
  await expect(logOut.logOut()).rejects.toMatchObject({ code: answer })
  expect(await user.hasStoredUser()).toBe(true)
  expect(begun).toEqual([])
})

test('a sign-in that the marketplace has ended is forgotten without asking it', async () => {
  expect(await logOut.endSignIn()).toBe(false)
  await market.signIn()
  await market.store.put('drafts', { 7: {} })
  market.control.isOffline = true
  void logOut.endSignIn()
  await expect.poll(() => begun).toEqual([['home', 'auth']])
  const store = new SecuredStore(market.phone.vault)
  expect(await store.read('token')).toBeNull()
  expect(await store.read('drafts', json)).not.toBeNull()
})

test('a customer accepts the agreement, once or again', async () => {
  const { id } = await market.signIn('olivia@example.com')
  const agreements = new UserAgreements(market.api, 'android')
  expect(await agreements.isUserAgreementAccepted(id)).toBe(false)
  expect(await agreements.acceptUserAgreement(id)).toBe(true)
  expect(await agreements.isUserAgreementAccepted(id)).toBe(true)
  expect(await agreements.acceptUserAgreement(id)).toBe(true)
})
