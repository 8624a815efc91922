import { expect, test, vi } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import type { PushAuthorizationStatus, PushService } from '#core/push/push-service.ts'
import { PushPermissionController } from './push-permission-controller.ts'
import { PushPrompt } from './push-prompt.ts'

function open(status: PushAuthorizationStatus | null, answer: 'authorized' | 'denied' = 'authorized') {
  const { store, events } = new TestMarketplace()
  const push = { authorizationStatus: async () => status, requestPermission: async () => answer } as PushService
  // It never answers: nobody may wait for it.
  const loyalty = { reportPushEnabled: () => new Promise<void>(() => {}) }
  const prompt = new PushPrompt(store, push, loyalty, { trackEvent: (...event) => void events.push(event) })
  const openPage = async () => {
    const page = new PushPermissionController(prompt)
    await page.handled({ type: 'opened' })
    return page
  }
  return { prompt, events, openPage }
}

test.each([
  ['notDetermined', 1],
  ['authorized', 0],
  ['denied', 0],
  [null, 0],
] as const)('a customer whose answer is %s is prompted %i times, and never on another page', async (status, times) => {
  const { prompt } = open(status)
  const openPage = vi.fn(async () => {})
  await prompt.promptOnce(() => false, openPage)
  expect(openPage).not.toHaveBeenCalled()
  for (let i = 0; i < 2; i++) await prompt.promptOnce(() => true, openPage)
  expect(openPage).toHaveBeenCalledTimes(times)
})

test('the page asks five times, the last time with another way out, and never those who have agreed', async () => {
  const { openPage } = open('notDetermined')
  const texts: (string | null)[] = []
  for (let time = 0; time < 6; time++) texts.push((await openPage()).state.declineText)
  expect(texts).toEqual(['NOT NOW', 'NOT NOW', 'NOT NOW', 'NOT NOW', "DON'T ASK AGAIN", null])
  const agreed = await open('authorized').openPage()
  expect(agreed.state).toMatchObject({ declineText: null, done: { isTaken: false } })
})

test.each([
  [true, 'authorized', ['Notification Preferences Changed', 'Popup Push Allow Clicked']],
  [true, 'denied', ['Notification Preferences Changed', 'Popup Push Don’t Allow Clicked']],
  [false, 'denied', []],
] as const)('the page closes with the answer: enable %s, the phone says %s', async (enable, answer, reports) => {
  const { openPage, events } = open('notDetermined', answer)
  const page = await openPage()
  await page.handled({ type: 'enableNotifications', enable })
  expect(page.state.done?.isTaken).toBe(false)
  const last = enable ? 'Enable Notification Button Clicked' : 'Not Now Notification Button Clicked'
  expect(events.map(([name]) => name)).toEqual([...reports, last])
})
