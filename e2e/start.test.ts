import { chromium } from 'playwright-core'
import { expect, inject, test } from 'vitest'

test('the app opens', async () => {
  const browser = await chromium.launch(inject('browser'))
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  await page.goto(inject('url'))
  expect(await page.title()).toBe('Vixo')
  await browser.close()
})
