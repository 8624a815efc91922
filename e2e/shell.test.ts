import { expect, test } from 'vitest'
import { app, page, phone, reportedTo } from './journey.ts'

test('a customer comes home, and the agreement waits until the marketplace has it', async () => {
  await app.signIn(phone, 'olivia@example.com')
  await page.goto('/')
  await page.waitForURL('**/home')
  const dialog = page.getByRole('dialog', { name: 'Updated User Agreement' })
  await dialog.getByRole('checkbox').check()
  await app.control('POST /disturbances', { call: 'POST /api/user-agreements', answer: 500, times: 1 })
  await dialog.getByRole('button', { name: 'Accept' }).click()
  await dialog.getByRole('alert').filter({ hasText: 'Something Went Wrong' }).waitFor()
  await dialog.getByRole('button', { name: 'Accept' }).click()
  await dialog.waitFor({ state: 'detached' })
  expect(new URL(page.url()).pathname).toBe('/home')
})

test('whoever declines is signed out in every tab, and finds the sign-in above a fresh home', async () => {
  await app.signIn(phone, 'olivia@example.com')
  const otherTab = await phone.newPage()
  await otherTab.goto('/favorite')
  await page.goto('/topics')
  await page.getByRole('button', { name: 'Decline' }).click()
  await page.waitForURL('**/auth')
  // The address changes before the app begins anew.
  await page.getByRole('button', { name: 'sign in', exact: true }).waitFor()
  await otherTab.waitForURL('**/home')
  const told = async () => (await reportedTo('fraud detection')).map(({ name }) => name)
  await expect.poll(told).toContain('unsetUserId')
  await page.goBack()
  await page.waitForURL('**/home')
  await page.goto('/mail')
  await page.waitForURL('**/auth')
  // The page below has asked for a sign-in already.
  await page.reload()
  await page.getByRole('button', { name: 'sign in', exact: true }).waitFor()
  await page.goBack()
  await page.waitForURL('**/home')
})

test('the tabs lead through the app, and a place below one of them leads up to it', async () => {
  await page.goto('/home')
  for (const [tab, place] of Object.entries({ Favorites: 'favorite', Explore: 'topics', Horoscopes: 'horoscopes' })) {
    await page.getByRole('button', { name: tab, exact: true }).click()
    await page.waitForURL(`**/${place}`)
    expect(await page.locator('[aria-current=page]').textContent()).toBe(tab)
  }
  // A screen reader is told the page's name with the focus.
  await page.locator('[role=group][aria-label="Horoscopes"]:focus').waitFor()
  expect(await page.title()).toBe('Horoscopes – Vixo')
  await expect
    .poll(async () => (await reportedTo('product analytics')).filter(({ name }) => name === 'Bottom Nav Bar Clicked'))
    .toMatchObject([
      { content: { screen: 'home', landing_screen: 'favorites' } },
      { content: { screen: 'favorites', landing_screen: 'explore' } },
      { content: { screen: 'explore', landing_screen: 'horoscopes' } },
    ])

  await page.goto('/topics/advisorsListBottomNav/categorySearch/195')
  for (const place of ['/topics/advisorsListBottomNav', '/topics', '/horoscopes']) {
    await page.goBack()
    await page.waitForURL(`**${place}`)
  }
})

test('a page whose code does not come says so, and comes without a new document', async () => {
  const documents: unknown[] = []
  page.on('domcontentloaded', (document) => documents.push(document))
  await page.goto('/home')
  await page.getByRole('button', { name: 'Explore', exact: true }).waitFor()
  await page.route('**/assets/explore-*', (route) => route.abort())
  await page.getByRole('button', { name: 'Explore', exact: true }).click()
  await page.getByText('Something Went Wrong').waitFor()
  await page.getByRole('button', { name: 'Try Again' }).click()
  await page.getByText('No Network Connection').waitFor()
  await page.unroute('**/assets/explore-*')
  await page.getByRole('heading', { name: 'Get Advice' }).waitFor()
  expect(documents).toHaveLength(1)
})

test('what a bad line has lost of the app comes by itself, and nothing begins anew', async () => {
  app.loseOnce(/\/(campaigns|dialog-host|snack-bars|explore-screen|local-phone-services)-/)
  await app.signIn(phone, 'customer@example.com')
  const documents: unknown[] = []
  page.on('domcontentloaded', (document) => documents.push(document))
  await page.goto('/home')
  await page.getByRole('button', { name: 'Not now' }).click()
  await page.getByRole('region', { name: 'Campaigns' }).waitFor()
  await page.getByRole('button', { name: 'Explore', exact: true }).click()
  await page.getByRole('heading', { name: 'Get Advice' }).waitFor()
  await page.getByRole('navigation', { name: 'Main' }).getByRole('button', { name: 'Account' }).click()
  await page.getByRole('button', { name: /^Settings/ }).waitFor()
  await expect.poll(async () => JSON.stringify((await app.control('GET ')).reports)).toContain('session recording')
  await phone.setOffline(true)
  await page.getByText('No Network Connection').waitFor()
  expect(documents).toHaveLength(1)
})
