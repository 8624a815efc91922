import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openPiece } from './gallery.ts'

/** The text of a field, with "|" for the caret. */
const shown = (field: Locator) =>
  field.evaluate((input: HTMLInputElement) => {
    const caret = input.selectionStart!
    return `${input.value.slice(0, caret)}|${input.value.slice(caret)}`
  })

async function press(page: Page, ...keys: string[]) {
  for (const key of keys) await page.keyboard.press(key)
}

async function paste(page: Page, text: string) {
  await page.evaluate((copied) => navigator.clipboard.writeText(copied), text)
  await press(page, 'Control+A', 'Control+V')
}

test('the caret stays where a person expects it', async () => {
  const page = await openPiece('fields/card-field', { permissions: ['clipboard-read', 'clipboard-write'] })
  const number = page.getByLabel('Card Number').first()
  await number.pressSequentially('41112222')
  await press(page, 'ArrowLeft', 'ArrowLeft', 'ArrowLeft', 'ArrowLeft', '9')
  expect(await shown(number)).toBe('4111 9|222 2')
  await press(page, 'Backspace', 'Backspace')
  expect(await shown(number)).toBe('411|2 222')
  await press(page, 'x')
  expect(await shown(number)).toBe('411|2 222')

  // A number of one brand pasted over one of another.
  await paste(page, '378282246310005')
  expect(await shown(number)).toBe('3782 822463 10005|')
  await paste(page, '4111-1111-1111-1111')
  expect(await shown(number)).toBe('4111 1111 1111 1111|')
  await page.close()
})

test('a form complains in time, moves nothing, and is sent with Enter', async () => {
  const page = await openPiece('fields/form')
  const email = page.getByLabel('Email')
  const password = page.getByLabel('Password', { exact: true })
  const button = page.getByRole('button', { name: 'Create Account' })
  const errors = page.locator('form [aria-invalid="true"]')
  const place = await button.boundingBox()

  await email.focus()
  await press(page, 'Tab')
  expect(await errors.count()).toBe(0)
  await email.pressSequentially('maya')
  expect(await errors.count()).toBe(0)

  await button.click()
  expect(await errors.count()).toBe(2)
  expect(await button.boundingBox()).toEqual(place)
  expect(await email.evaluate((field) => field === document.activeElement)).toBe(true)

  await email.fill('maya@example.com')
  expect(await errors.count()).toBe(1)
  await password.fill('correct horse')
  await email.press('Enter')
  expect(await page.getByRole('status').textContent()).toBe('email, password')
  await page.close()
})

test("on a phone's keyboard, next leads to the next field", async () => {
  const page = await openPiece('fields/form', { hasTouch: true, isMobile: true })
  await page.getByLabel('Email').fill('maya@example.com')
  await page.getByLabel('Email').press('Enter')
  expect(await page.locator(':focus').getAttribute('name')).toBe('password')
  await page.close()
})

test('a field stays in sight when the keyboard takes its room from the page', async () => {
  const page = await openPiece('fields/form')
  const city = page.getByLabel('City')
  await city.click()
  const { y } = (await city.boundingBox())!
  await page.setViewportSize({ width: 390, height: Math.floor(y) })
  const bottom = () => city.evaluate((field) => field.getBoundingClientRect().bottom)
  await expect.poll(bottom).toBeLessThan(y)
  await page.close()
})

test('a pasted phone number brings its country along, and another one can be picked', async () => {
  const page = await openPiece('fields/phone-number-input', { permissions: ['clipboard-read', 'clipboard-write'] })
  const field = page.getByLabel('Phone', { exact: true }).first()
  const value = async () => JSON.parse((await page.getByRole('status').textContent())!)
  // Of a number that is on file.
  expect(await page.getByText('Invalid Phone Number').count()).toBe(1)
  await field.click()
  await paste(page, '+44 20 7946 0018')
  expect(await shown(field)).toBe('20 7946 0018|')
  expect(await value()).toEqual({ number: '2079460018', countryCode: 'GB', dialCode: '44', isValid: true })

  await page.getByRole('button', { name: 'Country: United Kingdom' }).first().click()
  const picker = page.getByRole('dialog', { name: 'Countries' })
  await picker.getByLabel('Search country').fill('united st')
  await picker.getByRole('button', { name: 'United States' }).click()
  await picker.waitFor({ state: 'detached' })
  expect(await field.inputValue()).toBe('207-946-0018')
  expect(await value()).toMatchObject({ countryCode: 'US', dialCode: '1' })
  await page.close()
})

test('a letter’s field is as high as its text, also where a browser doesn’t see to that', async () => {
  const page = await openPiece('fields/text-area')
  const heights = async () => {
    const all: number[] = []
    for (const text of ['A line', 'A line\n'.repeat(9), 'A text without an end. '.repeat(30), '']) {
      await page.getByLabel('Message').fill(text)
      all.push((await page.getByLabel('Message').boundingBox())!.height)
    }
    return all
  }
  const expected = await heights()
  expect(new Set(expected).size).toBe(3)

  await page.addInitScript(() => {
    const supports = CSS.supports as (...what: string[]) => boolean
    CSS.supports = (...what: string[]) => what[0] !== 'field-sizing' && supports(...what)
  })
  await page.reload()
  await page.addStyleTag({ content: 'textarea { field-sizing: fixed !important }' })
  expect(await heights()).toEqual(expected)
  await page.close()
})
