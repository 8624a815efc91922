import { expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { PasswordReset } from './password-reset.ts'
import { PasswordResetController } from './password-reset-controller.ts'

test.each([
  ['customer@example.com', 200, { sent: true, events: ['Password Reset Sent'] }],
  ['customer@example.com', 500, { hasFailed: true }],
  ['greta@example.com', 200, { passwordless: 'Google' }],
])('%s asks for a new password in the settings, answered with %i', async (email, answer, expected) => {
  const market = new TestMarketplace()
  await market.signIn(email)
  if (answer !== 200) market.control.disturb('POST /api/forgotPassword', { answer })
  const events: string[] = []
  const analytics = { trackEvent: (name: string) => void events.push(name) }
  const controller = new PasswordResetController(new PasswordReset(market.api), new StoredUser(market.store), analytics)
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.email).toBe(email)

  controller.add({ type: 'sendPasswordReset' })
  const outcome = () => controller.state.sent ?? controller.state.passwordless ?? controller.state.failed
  await expect.poll(outcome).toBeDefined()
  const { sent, passwordless, failed } = controller.state
  const nothing = { sent: undefined, passwordless: undefined, hasFailed: false, events: [] }
  expect({ sent: sent?.take(), passwordless: passwordless?.take(), hasFailed: failed !== undefined, events }).toEqual({
    ...nothing,
    ...expected,
  })
})
