import { expect, test } from 'vitest'
import { catchRaised } from '#core/controller/test-raised.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { GetStartedController } from './get-started-controller.ts'

test('a full store keeps nobody on the welcome page, and is reported', async () => {
  const { vault } = new TestPhone()
  const raised = catchRaised()
  const controller = new GetStartedController({ trackEvent: () => {} }, new SecuredStore(vault))

  controller.add({ type: 'getStartedRouteChosen', route: 'auth' })
  await expect.poll(() => controller.state.route?.take()).toBe('auth')
  expect(await new SecuredStore(vault).read('onboarding_status')).toBe(1)

  vault.set = () => Promise.reject(new Error('The store is full.'))
  controller.add({ type: 'getStartedRouteChosen', route: 'signIn' })
  await expect.poll(() => controller.state.route?.take()).toBe('signIn')
  await expect.poll(() => raised).toEqual([new Error('The store is full.')])
})
