import { expect, test, vi } from 'vitest'
import { ScreenController } from '#core/controller/index.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { SecuredStore } from '#core/storage/index.ts'
import { GetStartedController } from './get-started-controller.ts'

test('a full store keeps nobody on the welcome page, and is reported', async () => {
  const { vault } = new TestPhone()
  const failures: unknown[] = []
  vi.spyOn(ScreenController, 'report').mockImplementation((error) => void failures.push(error))
  const controller = new GetStartedController({ trackEvent: () => {} }, new SecuredStore(vault))

  controller.add({ type: 'getStartedRouteChosen', route: 'auth' })
  await expect.poll(() => controller.state.route?.take()).toBe('auth')
  expect(await new SecuredStore(vault).read('onboarding_status')).toBe(1)

  vault.set = () => Promise.reject(new Error('The store is full.'))
  controller.add({ type: 'getStartedRouteChosen', route: 'signIn' })
  await expect.poll(() => controller.state.route?.take()).toBe('signIn')
  await expect.poll(() => failures).toEqual([new Error('The store is full.')])
})
