import { afterAll, beforeAll, expect, test } from 'vitest'
import { App } from './app.ts'

let app: App

beforeAll(async () => {
  app = await App.start()
})
afterAll(() => app.close())

test('a few letters lead to the advisors of a suggestion, and back to other ones', async () => {
  const phone = await app.newPhone()
  await app.signIn(phone, 'customer@example.com')
  const page = await phone.newPage()
  await page.goto('/topics')
  await page.getByRole('button', { name: 'Search' }).click()
  const field = page.getByLabel('Search for Advisors')
  expect(await field.evaluate((input) => input === document.activeElement)).toBe(true)

  await page.keyboard.type('reik')
  await page.getByRole('button', { name: 'Reiki', exact: true }).click()
  await page.getByRole('heading', { name: 'Reiki', exact: true }).waitFor()
  await page.getByRole('article').first().waitFor()

  await page.goBack()
  expect(await field.inputValue()).toBe('Reiki')
  await field.fill('no such word')
  await page.getByText('No Advisors Found').waitFor()
  await field.fill('tara')
  await page.getByRole('button', { name: 'Tara', exact: true }).click()
  await page.waitForURL('**/advisorDetail')
  await phone.close()
})
