import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { SignInResult } from '#data/models/account.ts'
import { AuthRepository } from '../arrival/auth-repository.ts'
import { SignInController } from './sign-in-controller.ts'

let market: TestMarketplace
let controller: SignInController
let events: string[]
let arrived: SignInResult[]

beforeEach(() => {
  market = new TestMarketplace()
  events = []
  arrived = []
  controller = new SignInController({
    auth: new AuthRepository(market.api),
    social: { signIn: async () => null },
    arrival: {
      signIn: async (result) => arrived.push(result) > 0,
      close: () => {},
    },
    analytics: { trackEvent: (name) => void events.push(name) },
    logger: { info: () => {}, error: () => {} },
  })
  controller.begin()
})

const press = (userNameEmail: string, password: string) =>
  controller.add({ type: 'signInPressed', userNameEmail, password })

/** Once the controller is done: what it says, whether as a field's error or as a one-shot. */
async function outcome() {
  await expect.poll(() => events.includes('Login Clicked') && !controller.state.loading).toBe(true)
  const { email, password, networkError, googleSignInError, appleSignInError, navigateToHome } = controller.state
  return {
    errors: [email.error, password.error],
    message: networkError?.take()?.message,
    google: googleSignInError?.take(),
    apple: appleSignInError?.take(),
    home: navigateToHome?.take(),
  }
}

test('a customer signs in once, however often the button is tapped', async () => {
  press(' customer@example.com ', 'correct horse')
  press('customer@example.com', 'correct horse')
  expect(await outcome()).toMatchObject({ errors: [undefined, undefined], home: true })
  expect(arrived).toHaveLength(1)
  expect(events).toEqual(['Login Viewed', 'Login Clicked'])
})

test('whoever remembers more of a password than their account took is let in', async () => {
  const user = { email: 'maya@example.com', password: 'x'.repeat(30), registrationType: '' }
  await market.api.post('users', { user })
  press(user.email, `${user.password} and more`)
  expect(await outcome()).toMatchObject({ home: true })
})

test('whoever turns back at a provider is told nothing', async () => {
  const before = controller.state
  controller.add({ type: 'providerChosen', provider: 'Google' })
  await settled()
  expect(controller.state).toEqual(before)
  expect(arrived).toEqual([])
})

test('nothing is sent without a user name and a password', async () => {
  press('clara', '')
  await settled()
  press(' ', 'secret')
  await settled()
  controller.add({ type: 'emailChanged', text: 'clara' })
  press(' ', '')
  await expect.poll(() => controller.state.password.error).toBe('Invalid Password')
  expect(controller.state.email.error).toBe('Please enter a valid email address')
  controller.add({ type: 'emailChanged', text: 'clara' })
  controller.add({ type: 'passwordChanged', text: 'secret' })
  await expect.poll(() => controller.state.signInButtonEnabled).toBe(true)
  expect(controller.state.email.error).toBeUndefined()
  expect(events).toEqual(['Login Viewed'])
})

const incorrect =
  "You've entered an incorrect email, username, or password. Please check your account credentials and try again."
const wait = 'Too many attempts. Please try again in 10 minutes.'

test.each([
  [401, { resultCode: 1 }, { errors: [incorrect, ''] }],
  [401, { resultCode: 2 }, { message: wait }],
  [401, { resultCode: 5 }, { message: wait }],
  [401, { resultCode: 13 }, { google: true }],
  [401, { resultCode: 27 }, { google: true }],
  [401, { resultCode: 14 }, { apple: true }],
  [401, 'no JSON', { message: 'Please try again later.' }],
  [500, {}, { message: 'Please try again later.' }],
  ['offline', {}, { message: 'Please check your Internet connection and try again.' }],
] as const)('a sign-in answered with %s %j', async (answer, body, expected) => {
  if (answer === 'offline') market.control.isOffline = true
  else market.control.disturb('POST /api/login', { answer, body })
  press('customer@example.com', 'a guess')
  expect(await outcome()).toEqual({
    errors: [undefined, undefined],
    message: undefined,
    google: undefined,
    apple: undefined,
    home: undefined,
    ...expected,
  })
  expect(arrived).toEqual([])
})
