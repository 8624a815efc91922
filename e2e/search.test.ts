import { expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

test('a few letters lead to the advisors of a suggestion, and back to other ones', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/topics')
  await page.getByRole('button', { name: 'Search' }).click()
  const field = page.getByLabel('Search for Advisors')
  expect(await field.evaluate((input) => input === document.activeElement)).toBe(true)

  await page.keyboard.type('reik')
  await page.getByRole('button', { name: 'Reiki', exact: true }).click()
  await page.getByRole('heading', { name: 'Reiki', exact: true }).waitFor()
  await page.getByRole('article').first().waitFor()
  // The browser's history doesn't tell what was searched for.
  expect(await page.title()).toBe('Vixo')

  await page.goBack()
  expect(await field.inputValue()).toBe('Reiki')
  await page.getByRole('button', { name: 'Reiki', exact: true }).waitFor()
  await field.fill('no such word')
  await page.getByText('No Advisors Found').waitFor()
  await field.fill('tara')
  await page.getByRole('button', { name: 'Tara', exact: true }).click()
  await page.waitForURL('**/advisorDetail')
})
