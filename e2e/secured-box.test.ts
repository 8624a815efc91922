import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { page, phone } from './journey.ts'

/** By which the marketplace knows the app, as its first call after a restart tells. */
async function identifierAfterRestart(page: Page) {
  // The look for a network is no call.
  const call = page.waitForRequest(/\/api\/./)
  await page.reload()
  return (await call).headers()['x-qrzapi-id']
}

/** Runs in the page. */
async function readBox() {
  const opening = indexedDB.open('securedBox')
  await new Promise((resolve) => opening.addEventListener('success', resolve))
  const entries = opening.result.transaction('entries').objectStore('entries').getAll()
  await new Promise((resolve) => entries.addEventListener('success', resolve))
  const key = entries.result.find((entry) => entry instanceof CryptoKey)
  const isKeyReadable = await crypto.subtle.exportKey('raw', key!).then(
    () => true,
    () => false,
  )
  return { isKeyReadable, texts: entries.result.filter((entry) => typeof entry === 'string').map(atob) }
}

test('two first starts at the same moment share one box, which outlives them and tells nobody else', async () => {
  const pages = [page, await phone.newPage()]
  await Promise.all(pages.map((page) => page.goto('/')))
  await Promise.all(pages.map((page) => page.waitForURL('**/onboarding')))
  await expect.poll(async () => (await page.evaluate(readBox)).texts).not.toEqual([])

  const [identifier, same] = await Promise.all(pages.map(identifierAfterRestart))
  expect(identifier).toMatch(/^[\w-]{36}$/)
  expect(same).toBe(identifier)

  const { isKeyReadable, texts } = await page.evaluate(readBox)
  expect(isKeyReadable).toBe(false)
  expect(texts.join()).not.toContain(identifier)
})
