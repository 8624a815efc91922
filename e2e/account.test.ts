import { beforeEach, expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const header = () => page.getByRole('button', { name: 'Edit' })
const attention = () => page.getByTitle('Something needs your attention')

/** The page for push messages opens once for each phone: here it has been answered. */
beforeEach(async () => {
  await page.request.post(`${app.url}sandbox/phone/notifications`, { data: { call: 'requestPermission' } })
})

test('a customer puts the account in order, logs out, and comes back by phone with the new PIN', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/account')
  await page.getByText('$24.50').waitFor()
  await attention().waitFor()

  await button(/^Settings/).click()
  await button(/^SMS Notifications Off/).click()
  await page.getByRole('switch').click()
  await button('Done').click()
  await button(/^SMS Notifications On/).waitFor()
  await page.goBack()

  await header().click()
  await page.getByLabel('Last Name').fill('Summer')
  await page.getByLabel('Pin').fill('2468')
  await button('Update Button').click()
  await expect.poll(() => header().innerText()).toMatch(/^Clara Summer\s.*\s\+1 202-555-0101 • PIN 2468$/s)
  await button(/^Settings/).click()
  await button(/^SMS Notifications On/).waitFor()
  await page.goBack()

  const logOut = async () => {
    await button('Log Out').click()
    await page.getByRole('dialog', { name: 'Log Out' }).getByRole('button', { name: 'Log Out' }).click()
  }
  await app.control('POST /disturbances', { call: 'POST /api/logout', answer: 500, times: 1 })
  await logOut()
  await page.getByRole('dialog', { name: 'Error' }).getByRole('button').click()
  await page.waitForTimeout(500)
  await logOut()
  await page.waitForURL('**/home')
  await expect.poll(() => page.getByText('Clara').count()).toBe(0)

  await button('Account').click()
  await button('sign in').click()
  await button('phone number').click()
  await page.getByLabel('Phone', { exact: true }).fill('2025550101')
  await page.getByLabel('PIN', { exact: true }).fill('2468')
  await page.keyboard.press('Enter')
  await page.waitForURL('**/account')
  await expect.poll(() => header().innerText()).toContain('Clara Summer')
})

test('a visitor is asked to sign in, and is at home after closing that', async () => {
  await page.goto('/home')
  await button('Account').click()
  await button('Close').click()
  await page.waitForURL('**/home')
})

test('a balance that did not come is asked for again, and is never taken for nothing', async () => {
  await app.signIn(phone, 'customer@example.com')
  await app.control('POST /disturbances', { call: 'GET /api/users/*/balance', answer: 500, times: 1 })
  await page.goto('/account')
  await page.getByText('Clara Winter').waitFor()
  expect(await page.getByText('$0.00').count()).toBe(0)
  await button('Try Again').click()
  await page.getByText('$24.50').waitFor()
})

test('text messages that could not be switched off stay on, and the next way back leads out', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/smsNotificationSettings?isDeepLink=true')
  await page.getByRole('switch').check()
  await button('Done').click()
  await page.waitForURL('**/home')

  await page.goto('/smsNotificationSettings?isDeepLink=true')
  await page.getByRole('switch', { checked: true }).uncheck()
  await app.control('POST /disturbances', { call: 'POST /api/users/*/phones', answer: 500, times: 1 })
  await button('Back Button').click()
  await button('Ok').click()
  await page.getByRole('switch', { checked: true }).waitFor()
  await button('Back Button').click()
  await page.waitForURL('**/home')
})
