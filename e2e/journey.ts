import type { BrowserContext, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect } from 'vitest'
import { App } from './app.ts'

/**
 * The app for the tests of one file. Each of them begins with a fresh marketplace and a new phone, whose owner has allowed
 * push messages: else a page that asks for them opens above home at some time.
 */
export let app: App
export let phone: BrowserContext
export let page: Page

beforeAll(async () => {
  app = await App.start()
})
afterAll(() => app?.close())

beforeEach(async () => {
  await app.control('POST /reset')
  phone = await app.newPhone()
  await phone.request.post('/sandbox/phone/notifications', { data: { call: 'requestPermission' } })
  page = await phone.newPage()
})
afterEach(() => phone.close())

/** What an outside service has been told. Its client collects it for some seconds. */
export async function reportedTo(service: string): Promise<{ name: string; content: object }[]> {
  const { reports } = await app.control('GET ')
  return reports.filter((report: { service: string }) => report.service === service)
}

/** Agrees to a conversation. After some seconds that happens by itself, and a busy machine may need longer for a tap. */
export async function begin(kind: 'Chat' | 'Call') {
  const agree = page.getByRole('button', { name: `Begin ${kind}` })
  await agree.waitFor()
  await Promise.race([agree.click(), agree.waitFor({ state: 'detached' })])
}

/** A single unread message pops up soon after home has appeared. */
export async function closeMessage() {
  const close = page.getByRole('dialog').frameLocator('iframe').getByText('Close')
  await close.waitFor()
  // A browser doesn't lead taps into a frame at once.
  const isOpen = async () => {
    if (await close.isVisible()) await close.click({ timeout: 1_000 }).catch(() => {})
    return close.isVisible()
  }
  await expect.poll(isOpen).toBe(false)
}

/** Taps a push message, as a person does on the marketplace's page. */
export async function tapPush(name: string) {
  const sandbox = await phone.newPage()
  await sandbox.goto('/sandbox')
  await sandbox.getByRole('listitem').filter({ hasText: name }).getByRole('button', { name: 'Tap' }).click()
  await sandbox.close()
}
