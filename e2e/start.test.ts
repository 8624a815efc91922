import { expect, test } from 'vitest'
import { app, page, phone } from './journey.ts'

const reported = async (service: string): Promise<{ name: string; content: object }[]> => {
  const { reports } = await app.control('GET ')
  return reports.filter((report: { service: string }) => report.service === service)
}

test('the logo is there before any script, and stays until the network is', async () => {
  await app.control('PUT /offline', { isOffline: true })
  let letScriptsLoad = () => {}
  const scripts = new Promise<void>((resolve) => {
    letScriptsLoad = resolve
  })
  await page.route('**/*.js', async (route) => {
    await scripts
    await route.continue()
  })
  await page.goto('/', { waitUntil: 'commit' })
  const logo = page.getByAltText('Vixo')
  const place = await logo.boundingBox()
  letScriptsLoad()

  await page.getByText('Connecting Shortly...').waitFor()
  await page.getByText('No Network Connection').waitFor()
  expect(await logo.boundingBox()).toEqual(place)

  await app.control('PUT /offline', { isOffline: false })
  await page.waitForURL('**/onboarding')
  await page.getByText('Network Reconnected').waitFor()
})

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
  await otherTab.waitForURL('**/home')
  await expect.poll(async () => (await reported('fraud detection')).at(-1)?.name).toBe('unsetUserId')
  await page.goBack()
  await page.waitForURL('**/home')
  await page.goto('/mail')
  await page.waitForURL('**/auth')
})

test('the tabs lead through the app, and a place below one of them leads up to it', async () => {
  await page.goto('/home')
  for (const [tab, place] of Object.entries({ Favorites: 'favorite', Explore: 'topics', Account: 'account' })) {
    await page.getByRole('button', { name: tab }).click()
    await page.waitForURL(`**/${place}`)
    expect(await page.locator('[aria-current=page]').textContent()).toBe(tab)
  }
  await expect
    .poll(async () => (await reported('product analytics')).filter(({ name }) => name === 'Bottom Nav Bar Clicked'))
    .toMatchObject([
      { content: { screen: 'home', landing_screen: 'favorites' } },
      { content: { screen: 'favorites', landing_screen: 'explore' } },
      { content: { screen: 'explore', landing_screen: 'account' } },
    ])

  await page.goto('/topics/advisorsListBottomNav/categorySearch/195')
  for (const place of ['/topics/advisorsListBottomNav', '/topics', '/account']) {
    await page.goBack()
    await page.waitForURL(`**${place}`)
  }
})

test('a page whose code did not come is there at the next try', async () => {
  await page.goto('/home')
  await page.getByRole('button', { name: 'Explore' }).waitFor()
  await page.route('**/assets/explore-*', (route) => route.abort())
  await page.getByRole('button', { name: 'Explore' }).click()
  await page.getByText('Something Went Wrong').waitFor()
  await page.unroute('**/assets/explore-*')
  await page.getByRole('button', { name: 'Try Again' }).click()
  await page.getByRole('heading', { name: 'Get Advice' }).waitFor()
})

test('reports that found no network at the start are sent once there is one', async () => {
  let isAway = true
  await page.route(/\/home$|\/assets\/outside-services-/, (route) =>
    isAway && !route.request().isNavigationRequest() ? route.abort() : route.continue(),
  )
  const failure = page.waitForEvent('requestfailed')
  await page.goto('/home')
  await failure
  isAway = false
  await expect.poll(async () => (await reported('product analytics'))[0]?.name).toBe('Application Opened')
})

test('a version that is too old can only be replaced', async () => {
  const choice = { panel: 'App update', row: 'Every version', setting: 'upgrade', choice: 'ForceUpgradeNow' }
  await app.control('PUT /choice', choice)
  await page.goto('/home')
  await page.getByText('To continue using Vixo, please update your app now.').waitFor()
  await page.keyboard.press('Escape')
  const [store] = await Promise.all([phone.waitForEvent('page'), page.getByText('Update Now').click()])
  expect(new URL(store.url()).pathname).toBe('/sandbox/pages/store')
  expect(await page.getByText('Your update will be free of charge.').isVisible()).toBe(true)
})

test('a spoilt remote configuration is reported, and nobody notices', async () => {
  await app.control('PUT /remote-config/app_configuration_production', '{"network":')
  await page.goto('/')
  await page.waitForURL('**/onboarding')
  await expect.poll(() => reported('crash reports')).toHaveLength(1)
  await expect.poll(async () => (await reported('product analytics'))[0]?.name).toBe('Application Opened')
})

test('without a store the app says so', async () => {
  await page.addInitScript(() => Object.defineProperty(window, 'indexedDB', { value: undefined }))
  await page.goto('/')
  await page.getByRole('alert').waitFor()
  await page.getByRole('button', { name: 'Try again' }).click()
  await page.waitForEvent('load')
})
