import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPiece } from './gallery.ts'

/** The first row that is wholly in sight, and where it stands. */
const firstRow = (list: Locator) =>
  list.evaluate((element) => {
    const { top } = element.getBoundingClientRect()
    const rows = [...element.querySelectorAll('li')].map((row) => ({
      name: row.querySelector('h2')!.textContent,
      top: Math.round(row.getBoundingClientRect().top - top),
    }))
    return rows.filter((row) => row.top >= 0).sort((a, b) => a.top - b.top)[0]
  })

/** New rows are measured once they are drawn, and may move others then. */
const drawn = (list: Locator) =>
  list.evaluate(async () => {
    for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame)
  })

test('a list loads on as the reader comes near its end, and holds their place', async () => {
  const page = await openPiece('lists/list')
  const list = page.getByRole('region', { name: 'Long list' })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()

  await press('To 660')
  const place = await firstRow(list)
  await press('Add above')
  await drawn(list)
  const held = await firstRow(list)
  expect(held?.name).toBe(place?.name)
  expect(Math.abs(held!.top - place!.top)).toBeLessThanOrEqual(1)

  await press('Cover')
  await press('Back Button')
  expect(await firstRow(list)).toEqual(held)

  await press('To the end')
  await page.waitForFunction(() => document.querySelector('[aria-label="Long list"]')!.scrollHeight > 9000)
  // The new rows came in below.
  expect((await firstRow(list))?.name).toMatch(/^Row 3\d$/)
  await page.close()
})

test('a row is swiped away, or deleted by keyboard, and the others stay', async () => {
  const page = await openPiece('lists/list-states')
  const row = page.getByText('Mira has answered')
  await row.evaluate((element) => {
    const track = element.parentElement!.parentElement!
    track.scrollTo({ left: track.clientWidth })
  })
  await row.waitFor({ state: 'detached' })
  const remove = page.getByRole('button', { name: 'Delete' })
  await remove.first().press('Enter')
  await page.getByText('Chloe is available').waitFor({ state: 'detached' })
  expect(await page.getByText('Your offer ends today').isVisible()).toBe(true)
  await page.close()
})

test('pages turn to the one that was asked for last, and can be swiped from there', async () => {
  const page = await openPiece('motion/texts-and-pages', { reducedMotion: 'no-preference' })
  const pages = page.getByRole('region', { name: 'Love, Career, Health' })
  const dots = pages.locator('+ div')
  await dots.getByLabel('Page 2').click()
  await dots.getByLabel('Page 3').click()
  const rest = () =>
    pages.evaluate((element) => [
      element.scrollLeft + element.clientWidth === element.scrollWidth,
      getComputedStyle(element).scrollSnapType,
    ])
  await expect.poll(rest).toEqual([true, 'x mandatory'])
  await page.close()
})

test('documents from outside run no scripts, ask for nothing, and tell the app which link was tapped', async () => {
  const page = await openPiece('web/html')
  const offer = page.frameLocator('iframe')
  const tapped = page.getByRole('status')
  await offer.getByRole('link', { name: 'See the offer' }).click()
  await tapped.getByText('https://vixo.example/offers').waitFor()
  await offer.getByText('See the sign').click()
  await tapped.getByText('https://vixo.example/sign').waitFor()
  await offer.getByText('The app itself').click()
  await offer.getByRole('link', { name: 'Close' }).click()
  await tapped.getByText('Closed').waitFor()
  await page.getByRole('link', { name: 'back to me' }).click()
  await tapped.getByText('/advisors/7').waitFor()
  await page.getByText(/^Far too long\s*a < b$/).waitFor()
  // A label would press whatever it names.
  expect(await page.locator('label').count()).toBe(0)

  expect(await offer.locator('form, input, [onerror], [href^=javascript]').count()).toBe(0)
  // Even what gets past the cleaning can't run, and has no way into the app.
  const [, frame] = page.frames()
  const way = frame!.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = 'document.body.dataset.ran = "yes"'
    document.body.append(script)
    return { ran: document.body.dataset.ran, origin }
  })
  expect(await way).toEqual({ ran: undefined, origin: 'null' })

  // A page that has got into the frame can't speak for the document, which comes back.
  await frame!.evaluate(() => parent.postMessage({ address: 'https://evil.example' }, '*'))
  expect(await tapped.textContent()).toBe('/advisors/7')
  await frame!.evaluate(() => location.replace('data:text/html,<h1>Sign in again</h1>'))
  await offer.getByRole('link', { name: 'See the offer' }).click()
  await tapped.getByText('https://vixo.example/offers').waitFor()
  expect(await page.title()).not.toContain('script')
  await page.close()
})
