import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { build, preview } from 'vite'
import { findBrowser } from '../e2e/browser.ts'

/** What was measured, and what came out: a row of the table each. */
export type Rows = Readonly<Record<string, string>>

/** As cheap phones are. */
const slowdown = 4

/** Files in `in-app/` drive the built app. It isn't open yet. */
export type MeasureApp = (page: Page) => Promise<Rows>
const inApp = import.meta.glob<{ default: MeasureApp }>('./in-app/*.ts')
/** Files in `in-page/` run in a page of their own, and use the app's code directly. The element is a phone's screen. */
export type MeasureCode = (screen: HTMLElement) => Promise<Rows>
const inPage = Object.keys(import.meta.glob('./in-page/*'))

console.log(`\nIn Chromium, with the processor slowed ${slowdown} times:\n`)
const browser = await chromium.launch(findBrowser())

async function onPhone(baseURL: string, measure: MeasureApp) {
  const phone = await browser.newContext({ baseURL, viewport: { width: 390, height: 844 } })
  const page = await phone.newPage()
  const protocol = await phone.newCDPSession(page)
  await protocol.send('Emulation.setCPUThrottlingRate', { rate: slowdown })
  for (const [what, result] of Object.entries(await measure(page))) console.log(what.padEnd(58), result)
  await phone.close()
}

const app = await preview({ preview: { port: 0 } })
for (const load of Object.values(inApp)) await onPhone(app.resolvedUrls!.local[0]!, (await load()).default)
await app.close()

const files = await mkdtemp(join(tmpdir(), 'bench-'))
await build({ logLevel: 'error', build: { outDir: files, rolldownOptions: { input: 'bench/page.html' } } })
const pages = await preview({ build: { outDir: files }, preview: { port: 0 } })
for (const file of inPage) {
  await onPhone(pages.resolvedUrls!.local[0]!, async (page) => {
    await page.goto('/bench/page.html')
    return page.evaluate((name) => window.measure(name), file)
  })
}
await pages.close()
await rm(files, { recursive: true })
await browser.close()
