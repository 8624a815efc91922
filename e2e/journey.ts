import type { BrowserContext, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach } from 'vitest'
import { App } from './app.ts'

/** The app for the tests of one file. Each of them begins with a fresh marketplace and a new phone. */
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
  page = await phone.newPage()
})
afterEach(() => phone.close())
