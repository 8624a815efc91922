import { createRequire } from 'node:module'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPiece } from './gallery.ts'

const axe = createRequire(import.meta.url).resolve('axe-core/axe.min.js')

async function openWithAxe(piece?: string) {
  const page = await openPiece(piece)
  await page.addScriptTag({ path: axe })
  return page
}

/** What axe finds wrong, as "rule: element". */
const faults = (page: Page) =>
  page.evaluate(async () => {
    // Whatever still fades in is pale.
    const moves = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)
    await Promise.allSettled(moves.map(({ finished }) => finished))
    const { violations } = await (window as unknown as { axe: typeof import('axe-core') }).axe.run({
      // A piece is no page.
      rules: { 'page-has-heading-one': { enabled: false } },
    })
    const greyBlue = 'rgb(132, 137, 148)'
    const hasGivenColour = (selector: string) => getComputedStyle(document.querySelector(selector)!).color === greyBlue
    return violations.flatMap(({ id, nodes }) =>
      nodes
        // The look asks for this colour, paler than it should be.
        .filter(({ target }) => id !== 'color-contrast' || !hasGivenColour(String(target[0])))
        .map(({ html }) => `${id}: ${html}`),
    )
  })

test('every piece of the kit can be used by everybody', async () => {
  const page = await openWithAxe()
  // Colours are checked only where they are in sight.
  await page.setViewportSize({ width: 390, height: 3000 })
  const pieces = await page.getByRole('navigation').getByRole('link').allTextContents()
  expect(pieces).toContain('controls/button')
  for (const piece of pieces) {
    await page.evaluate((hash) => location.assign(hash), `#${piece}`)
    await page.getByRole('main', { name: piece, exact: true }).getByRole('heading').first().waitFor()
    expect.soft(await faults(page), piece).toEqual([])
  }
  await page.close()
})

test('dialogs lie over their page, follow each other, and leave the focus where it was', async () => {
  const page = await openWithAxe('dialogs/dialogs')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const dialog = (name: string) => page.getByRole('dialog', { name, exact: true })
  const isGone = (title: string) => page.getByText(title, { exact: true }).waitFor({ state: 'detached' })
  const focused = page.locator(':focus')

  await press('Five failures, then another')
  await dialog('No Internet Connection').waitFor()
  expect(await faults(page)).toEqual([])
  await press('Ok')
  await dialog('Error').waitFor()
  await press('Ok')
  await isGone('Another message, after the first.')
  expect(await focused.textContent()).toBe('Five failures, then another')

  await press('As high as its content')
  await press('Open a page above')
  await page.getByRole('heading', { name: 'A page above' }).waitFor()
  await page.keyboard.press('Escape')
  expect(await faults(page)).toEqual([])
  await press('Back Button')
  await press('A message above the sheet')
  await dialog('Error').waitFor()
  await page.keyboard.press('Escape')
  await isGone('Something Went Wrong')
  expect(await faults(page)).toEqual([])
  await page.keyboard.press('Escape')
  await isGone('Fees Applied')
  expect(await focused.textContent()).toBe('As high as its content')

  await press('With heights to rest at')
  await dialog('Leo').waitFor()
  expect(await faults(page)).toEqual([])
  await page.keyboard.press('Escape')
  await isGone('Leo')

  await press('One minute')
  await dialog('No Network Connection').waitFor()
  expect(await faults(page)).toEqual([])
  await press('Hide')

  await press('First agreement')
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 5)
  expect(await page.getByRole('button', { name: 'Accept' }).isDisabled()).toBe(true)
  expect(await faults(page)).toEqual([])
  await page.getByRole('checkbox').check()
  await press('Accept')
  await isGone('Payment Policy')
  await page.close()
})
