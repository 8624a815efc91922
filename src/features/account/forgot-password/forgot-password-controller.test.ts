import { expect, test } from 'vitest'
import { handled } from '#core/controller/test-handled.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { ForgotPasswordController } from './forgot-password-controller.ts'
import { PasswordReset } from './password-reset.ts'

const notFound = 'Email not found. Please check and try again.'
const noConnection = 'Please check your Internet connection and try again.'

test.each([
  ['customer@example.com', 200, { sent: true }],
  // Somebody on the way has answered, and no mail is coming.
  ['customer@example.com', 'garbage', { failure: [undefined] }],
  ['nobody@example.com', 200, { error: notFound }],
  ['o’neill@example.store', 400, { error: notFound }],
  ['greta@example.com', 200, { provider: 'Google' }],
  ['adam@example.com', 200, { provider: 'Apple' }],
  ['customer@example.com', 403, { failure: [undefined] }],
  ['customer@example.com', 500, { failure: [undefined] }],
  ['customer@example.com', 'offline', { failure: [noConnection] }],
] as const)('a new password for %s, answered with %s', async (email, answer, expected) => {
  const market = new TestMarketplace()
  if (answer === 'offline') market.control.isOffline = true
  else if (answer !== 200) market.control.disturb('POST /api/forgotPassword', { answer })

  const controller = new ForgotPasswordController(new PasswordReset(market.api))
  await handled(controller, { type: 'forgotPasswordSubmitted', text: email }, ({ isLoadingState }) => isLoadingState)

  const { successState, emailErrorText, forgotPasswordStatus, generalErrorState } = controller.state
  const failure: unknown[] = []
  generalErrorState?.take((advice) => failure.push(advice))
  expect({
    sent: successState?.take(),
    error: emailErrorText,
    provider: forgotPasswordStatus?.take(),
    failure,
  }).toEqual({ sent: undefined, error: undefined, provider: undefined, failure: [], ...expected })
  expect(market.control.reports.some(({ service }) => service === 'mail')).toBe(answer === 200 && 'sent' in expected)
})

test('only what looks like an address can be sent', async () => {
  const controller = new ForgotPasswordController(new PasswordReset(new TestMarketplace().api))
  const type = async (text: string) => {
    controller.add({ type: 'forgotPasswordEmailChanged', text })
    await Promise.resolve()
    const { isEmailValidState, emailErrorText } = controller.state
    return [isEmailValidState, emailErrorText]
  }
  expect(await type('a@example')).toEqual([false, 'Please enter a valid email address'])
  expect(await type('a@example.com')).toEqual([true, undefined])
  expect(await type('')).toEqual([false, undefined])
})

test('an address that is found at the second try has nothing wrong with it', async () => {
  const market = new TestMarketplace()
  market.control.disturb('POST /api/forgotPassword', { answer: 404, times: 1 })
  const controller = new ForgotPasswordController(new PasswordReset(market.api))
  for (const error of [notFound, undefined]) {
    const submitted = { type: 'forgotPasswordSubmitted', text: 'customer@example.com' } as const
    await handled(controller, submitted, ({ isLoadingState }) => isLoadingState)
    expect(controller.state.emailErrorText).toBe(error)
  }
})
