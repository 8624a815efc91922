import { expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
const header = () => page.getByRole('button', { name: 'Edit' })
const attention = () => page.getByTitle('Something needs your attention')

async function logOut(window = page) {
  await window.getByRole('button', { name: 'Log Out', exact: true }).click()
  await window.getByRole('dialog', { name: 'Log Out' }).getByRole('button', { name: 'Log Out' }).click()
}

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

  await app.control('POST /disturbances', { call: 'POST /api/logout', answer: 500, times: 1 })
  await logOut()
  await page.getByRole('dialog', { name: 'Error' }).getByRole('button').click()
  // The page drops taps that follow each other too fast.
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

test('answers that come after a log-out tell the next customer nothing', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/account')
  await page.getByText('$24.50').waitFor()
  await button('Home').click()
  await button(/not now/i).click()

  const late = await holdAnswers()
  await button('Favorites').click()
  await button(/Account/).click()
  await logOut()
  await page.waitForURL('**/home')
  late.theyHaveGone()

  await button('Account').click()
  await button('sign in').click()
  await page.getByLabel('Username or Email').fill('olivia@example.com')
  await page.getByLabel('Password', { exact: true }).fill('correct horse')
  await page.keyboard.press('Enter')
  const agreement = page.getByRole('dialog', { name: 'Updated User Agreement' })
  await agreement.getByRole('checkbox').check()
  await agreement.getByRole('button', { name: 'Accept' }).click()
  await page.getByText('olivia@example.com').waitFor()
  const drawn = await watchFor(/Clara|customer@|24\.50|0101|Notifications3|Messages2/)
  expect(await late.arrive()).toEqual(expect.arrayContaining(['balance', 'phones', 'payment-methods', 'status']))

  await button('Favorites').click()
  await page.getByText('No Favorites yet!').waitFor()
  await button('Home').click()
  await page.getByText('DISCOVER').waitFor()
  await button(/Account/).click()
  await page.getByRole('region', { name: 'My Balance' }).getByText('$0.00').waitFor()
  expect(await drawn()).toEqual([])
})

test('what a customer had open comes back to nobody, by no button of the browser', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/chatTranscript')
  await page.getByText('Lucia').click()
  await button(/^[A-Z][a-z]+ \d/)
    .first()
    .click()
  await button(/info/i).click()
  await page.getByText('Session Information').waitFor()
  await page.goto('/account')
  await logOut()
  await page.waitForURL('**/home')
  await page.getByText('Matters of the heart').waitFor()
  for (const go of ['goBack', 'goForward'] as const) {
    await page[go]()
    await page.waitForURL('**/home')
    await page.getByText('Matters of the heart').waitFor()
    expect(await page.getByText('Session Information').count()).toBe(0)
  }
})

test('neither a line that dies nor the back button keeps the app from beginning anew', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/account')
  await button(/^Settings/).click()
  await page.waitForURL('**/settings')
  const other = await phone.newPage()
  await other.goto('/account')
  await other.route('**/api/logout', async (route) => {
    const response = await route.fetch()
    await phone.setOffline(true)
    await route.fulfill({ response })
  })
  await logOut(other)
  const windows = [page, other]
  for (const window of windows) await window.getByRole('img', { name: 'Vixo' }).waitFor()
  await page.evaluate(() => history.back())
  await phone.setOffline(false)
  for (const window of windows) {
    await window.getByText('Matters of the heart').waitFor()
    expect(new URL(window.url()).pathname).toBe('/home')
  }
})

/** Keeps back what the marketplace answers to the questions of this customer, until it may arrive. */
async function holdAnswers() {
  const held: { question: string; deliver(): Promise<void> }[] = []
  let isTheirs = true
  await page.route(/\/(api|sandbox\/services)\//, async (route) => {
    const request = route.request()
    if (!isTheirs || request.method() !== 'GET') return route.continue()
    const response = await route.fetch()
    const question = new URL(request.url()).pathname.split('/').at(-1)!
    held.push({ question, deliver: () => route.fulfill({ response }) })
  })
  return {
    theyHaveGone() {
      isTheirs = false
    },
    /** Tells which questions they answer. */
    async arrive() {
      await Promise.all(held.map(({ deliver }) => deliver()))
      return held.map(({ question }) => question)
    },
  }
}

/** Tells later which of these texts the page has shown since, if only for a moment. */
async function watchFor(texts: RegExp) {
  const seen = await page.evaluateHandle((texts) => {
    const seen: string[] = []
    const look = () => seen.push(...(document.body.textContent.match(texts) ?? []))
    new MutationObserver(look).observe(document.body, { subtree: true, childList: true, characterData: true })
    look()
    return seen
  }, texts)
  return () => seen.jsonValue()
}
