import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { handled } from '#core/controller/test-handled.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { SignInResult } from '#data/models/account.ts'
import { AuthRepository, LoginRefusedError } from '../arrival/auth-repository.ts'
import { TestArrival } from '../arrival/test-arrival.ts'
import { RegistrationController } from './registration-controller.ts'
import { RegistrationReports } from './registration-reports.ts'

let market: TestMarketplace
let road: TestArrival
let controller: RegistrationController
/** What happens on the provider's page. */
let atProvider: () => Promise<SignInResult | null>

beforeEach(() => {
  market = new TestMarketplace()
  road = new TestArrival(market)
  const conversions = { logAnalyticsEvent: road.analytics.trackEvent, logAttributionEvent: road.analytics.trackEvent }
  controller = new RegistrationController(
    {
      auth: new AuthRepository(market.api),
      accounts: road.accounts,
      social: { signIn: () => atProvider() },
      arrival: road.open(),
      agreements: road.agreements,
      customerReports: road.reports,
      registrationReports: new RegistrationReports(
        { fetchSpecialOffer: async () => null },
        road.analytics,
        conversions,
        'android',
      ),
      analytics: road.analytics,
      platform: 'android',
    },
    market.clock,
  )
  controller.begin()
})

async function signUp(email = 'new@example.com') {
  controller.add({ type: 'signUpPressed', email, password: 'battery staple' })
  await expect.poll(() => controller.state.signUpSuccess ?? controller.state.failure).toBeDefined()
  return controller.state
}

test('a visitor becomes a customer who has accepted the agreement', async () => {
  expect((await signUp()).signUpSuccess?.take()).toBe(true)
  const user = await road.user.getStoredUser()
  expect(user).toMatchObject({ email: 'new@example.com', isSocialLogin: false })
  expect(await road.agreements.isUserAgreementAccepted(user!.id)).toBe(true)
  await expect.poll(() => road.told).toHaveLength(5)
  expect(road.told).toEqual([
    ['Registration Viewed', undefined],
    [user!.id, { isNew: true }],
    ['User Registered', expect.objectContaining({ auth_type: 'email', user_type: 'consumer' })],
    ['c_user_registered', undefined],
    ['android - new user registered', { customer_user_id: user!.id }],
  ])
})

test('once there is an account, nothing that fails later hides it', async () => {
  market.control.disturb('POST /api/user-agreements', { answer: 500 })
  market.control.disturb('GET /api/users/current', { answer: 500 })
  expect((await signUp()).signUpSuccess?.take()).toBe(true)
  expect(await road.user.hasStoredUser()).toBe(true)
})

test.each([
  ['within seconds', 1],
  ['when they try again', 2],
])('an account whose answer got lost is theirs %s', async (_, times) => {
  market.control.disturb('POST /api/users', { answer: 'lost', times })
  controller.add({ type: 'signUpPressed', email: 'new@example.com', password: 'battery staple' })
  await market.clock.advance(times === 1 ? 10_000 : 70_000)
  if (times === 2) {
    await expect.poll(() => controller.state.failure?.take()).toMatchObject({ message: internet })
    controller.add({ type: 'signUpPressed', email: 'new@example.com', password: 'battery staple' })
  }
  await expect.poll(() => controller.state.signUpSuccess?.take()).toBe(true)
  expect(await road.user.getStoredUser()).toMatchObject({ email: 'new@example.com', isSocialLogin: false })
})

const exists = { title: 'You Already Have an Account' }
const later = { title: 'Something Went Wrong', message: 'Please try again later.' }
const internet = { title: 'Something Went Wrong', message: 'Please check your Internet connection and try again.' }

test.each([
  { email: 'customer@example.com', message: exists, way: 'signIn' },
  { email: 'greta@example.com', message: exists, way: 'Google' },
  { email: 'adam@example.com', message: exists, way: 'Apple' },
  { answer: 200, body: { user: { id: 1 } }, message: later },
  { answer: 422, body: {}, message: later },
  { answer: 500, message: internet },
])('no account for %o', async ({ email, answer, body, message, way }) => {
  if (answer) market.control.disturb('POST /api/users', { answer, body })
  expect((await signUp(email)).failure?.take()).toMatchObject(way ? { message, way } : { message })
  expect(await road.user.hasStoredUser()).toBe(false)
})

const signUpWithGoogle = () =>
  handled(controller, { type: 'providerChosen', provider: 'Google' }, ({ loading }) => loading)

test.each([true, false])('somebody comes in with a Google account, and is new here: %s', async (isNewUser) => {
  const { identifier, user } = market.control.signIn('greta@example.com')
  await market.store.put('token', identifier)
  atProvider = async () => new SignInResult({ userid: user.id, isNewUser, signUpType: 'Google' })
  await signUpWithGoogle()
  expect(controller.state.signUpSuccess?.take()).toBe(true)
  expect(await road.user.getStoredUserId()).toBe(user.id)
  await settled()
  const registered = ['User Registered', expect.objectContaining({ auth_type: 'google' })]
  expect(road.told.filter(([about]) => about === 'User Registered')).toEqual(isNewUser ? [registered] : [])
})

test('a provider whose page is left makes no customer, one whose e-mail is taken leads to the sign-in', async () => {
  atProvider = async () => null
  await signUpWithGoogle()
  expect(controller.state).toEqual({ loading: false })
  atProvider = () => Promise.reject(new LoginRefusedError('emailConflict'))
  await signUpWithGoogle()
  expect(controller.state.failure?.take()).toMatchObject({ message: exists, way: 'signIn' })
})
