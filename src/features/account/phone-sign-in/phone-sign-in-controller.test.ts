import { afterEach, beforeEach, expect, test } from 'vitest'
import { handled } from '#core/controller/test-handled.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { UserAccount } from '#data/models/account.ts'
import { AuthRepository } from '../arrival/auth-repository.ts'
import { TestArrival } from '../arrival/test-arrival.ts'
import { PhoneSignInController } from './phone-sign-in-controller.ts'

let market: TestMarketplace
let road: TestArrival
let controller: PhoneSignInController

beforeEach(() => {
  market = new TestMarketplace()
  road = new TestArrival(market)
  controller = new PhoneSignInController({
    auth: new AuthRepository(market.api),
    arrival: road.open(),
    analytics: road.analytics,
  })
})

afterEach(() => controller.close())

async function signIn(phoneNumber: string, pin: string) {
  await handled(controller, { type: 'signInPressed', phoneNumber, pin }, ({ isLoading }) => isLoading)
  return controller.state
}

test('an account without a password gets one first', async () => {
  const { passwordMissing, signedIn } = await signIn('442079460018', '4321')
  expect(passwordMissing?.take()).toBeGreaterThan(0)
  expect(signedIn).toBeUndefined()
  expect(await road.user.hasStoredUser()).toBe(false)
})

test('whoever has left the page before the answer is nobody', async () => {
  let isForgotten = false
  road.reports.unAssignUser = async () => {
    isForgotten = true
  }
  market.control.disturb('POST /api/login', { delay: 1000 })
  controller.add({ type: 'signInPressed', phoneNumber: '442079460018', pin: '4321' })
  await expect.poll(() => controller.state.isLoading).toBe(true)
  controller.close()
  const passes = async () => {
    await market.clock.advance(1000)
    return isForgotten
  }
  await expect.poll(passes).toBe(true)
  expect(await market.store.read('token')).toBeNull()
})

test('any other customer is in once they accept the agreement', async () => {
  const gwen = UserAccount.fromJson(await market.signIn('gwen@example.com'))
  await road.accounts.updateUser(gwen.with({ password: 'long enough' }))
  road.answer = async () => false
  expect((await signIn('442079460018', '4321')).signedIn).toBeUndefined()
  road.answer = async () => true
  expect((await signIn('442079460018', '4321')).signedIn?.take()).toBe(true)
})

test('a lost connection says nothing about the PIN', async () => {
  market.control.isOffline = true
  expect((await signIn('12025550143', '4321')).wasRefused).toBe(false)
  market.control.isOffline = false
  expect((await signIn('12025550143', '1111')).wasRefused).toBe(true)
})

test('each refusal has its own message', async () => {
  expect((await signIn('12025550101', '4321')).failure?.take()).toBe('emailAccount')
  expect((await signIn('12025550143', '')).failure?.take()).toBe('missingCredentials')
  for (let i = 0; i < 5; i++) expect((await signIn('12025550143', '1111')).failure?.take()).toBe('wrongCredentials')
  expect((await signIn('12025550143', '4321')).failure?.take()).toBe('tooManyAttempts')
  market.control.isOffline = true
  const { failure } = await signIn('12025550143', '4321')
  expect([failure?.isTaken, failure?.take()]).toEqual([false, undefined])
})
