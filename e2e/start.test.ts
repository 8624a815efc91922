import { expect, test } from 'vitest'
import { app, page, phone, reportedTo } from './journey.ts'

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

  // Told for three seconds only.
  const told = page.getByText('Network Reconnected').waitFor()
  await app.control('PUT /offline', { isOffline: false })
  await told
  await page.waitForURL('**/onboarding')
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
  await expect.poll(async () => (await reportedTo('product analytics'))[0]?.name).toBe('Application Opened')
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
  await expect.poll(() => reportedTo('crash reports')).toHaveLength(1)
  await expect.poll(async () => (await reportedTo('product analytics'))[0]?.name).toBe('Application Opened')
})

test('without a store the app says so', async () => {
  await page.addInitScript(() => Object.defineProperty(window, 'indexedDB', { value: undefined }))
  await page.goto('/')
  await page.getByRole('alert').waitFor()
  await Promise.all([page.waitForEvent('load'), page.getByRole('button', { name: 'Try again' }).click()])
})
