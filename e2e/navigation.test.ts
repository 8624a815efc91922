import type { Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'
import { builtPages } from './built-pages.ts'

const newPage = builtPages({ root: 'e2e/pages', configFile: 'vite.config.ts' })
let page: Page

beforeEach(async () => {
  page = await newPage()
  await page.goto('/home')
})

const list = () => page.locator('main:visible')
const scrollPlace = () => list().evaluate((element) => element.scrollTop)
const button = (row: number, name: string) => list().locator('p').nth(row).getByRole('button', { name, exact: true })
const tap = (row: number, name: string) => button(row, name).click()
const isAt = async (number: number) => {
  await page.waitForURL(number ? `**/list/${number}` : '**/home')
  await list()
    .getByRole('heading', { name: `List ${number}`, exact: true })
    .waitFor()
}

/** Opens five lists above each other, each from further down in the last one. */
async function goFiveDeep() {
  const places: number[] = []
  for (let number = 0; number < 5; number++) {
    const row = 60 + number * 8
    await button(row, 'Open').scrollIntoViewIfNeeded()
    places.push(await scrollPlace())
    await tap(row, 'Open')
    await isAt(number + 1)
  }
  return places
}

test('five pages deep, every list is where it was left and gets its answer', async () => {
  const places = await goFiveDeep()
  expect(Math.min(...places)).toBeGreaterThan(0)
  await tap(3, 'Choose')
  await isAt(4)
  expect(await list().getByRole('status').textContent()).toBe('row 3 of list 5')
  for (let number = 4; number >= 0; number--) {
    await isAt(number)
    expect(await scrollPlace()).toBe(places[number])
    if (number) await page.goBack()
  }
})

test('a reload brings all pages back, and the browser leads through them in both directions', async () => {
  await goFiveDeep()
  await page.reload()
  await isAt(5)
  for (const number of [4, 3, 2]) {
    await page.goBack()
    await isAt(number)
  }
  await page.goForward()
  await isAt(3)
  await page.reload()
  await isAt(3)
  await page.goBack()
  await isAt(2)
})

test('an address that somebody types opens its page, and "back" returns to what was there', async () => {
  await tap(0, 'Open')
  await isAt(1)
  await page.goto('/list/7')
  await isAt(7)
  await page.goto('/nowhere')
  await isAt(0)
  await page.goBack()
  await isAt(7)
  await page.goBack()
  await isAt(1)
  await page.goBack()
  await isAt(0)
})

test('a page that may not be left stays, and its address with it', async () => {
  await tap(0, 'Open')
  await isAt(1)
  await tap(0, 'Lock')
  await page.goBack()
  await isAt(1)
  await tap(0, 'Unlock')
  await page.goBack()
  await isAt(0)

  await tap(0, 'Lock')
  await page.goBack()
  await isAt(0)
  await tap(0, 'Unlock')
  await tap(0, 'Open')
  await isAt(1)
  await page.goBack()
  await isAt(0)
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('where a page can’t come back, the one below it is shown', async () => {
  await tap(0, 'Open')
  await isAt(1)
  await tap(0, 'Note')
  await page.waitForURL('**/note')
  await tap(0, 'Open')
  await isAt(1)
  await page.goBack()
  await page.waitForURL('**/note')
  // Nor does the way forward, which can't lead past it, close it.
  await page.goForward()
  await page.waitForURL('**/note')
  await page.reload()
  await isAt(1)
  await page.goForward()
  await isAt(1)
  await page.goBack()
  await isAt(0)
})
