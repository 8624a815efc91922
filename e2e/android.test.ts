import { execFileSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { AndroidPhone } from './android/phone.ts'
import { App } from './app.ts'

let app: App
let phone: AndroidPhone
const folder = mkdtempSync(join(tmpdir(), 'vixo-'))
let configuration: string

beforeAll(async () => {
  app = await App.start()
  // A phone reaches the marketplace by whole addresses only.
  const text = readFileSync('config/app_config_production.json', 'utf8')
  configuration = text.replace(/"\/(?=[^/"])/g, `"${app.url}`)
  const file = join(folder, 'configuration.json')
  writeFileSync(file, configuration)
  const env = { ...process.env, NODE_ENV: 'production', VIXO_CONFIG: file }
  execFileSync('npx', ['vite', 'build', '--outDir', join(folder, 'app'), '--logLevel', 'error'], { env })
})
afterAll(async () => {
  await app?.close()
  rmSync(folder, { recursive: true })
})

beforeEach(async () => {
  await app.control('POST /reset')
  await app.control('PUT /remote-config/app_configuration_production', configuration)
  phone = await AndroidPhone.make(app.browser, join(folder, 'app'))
})
afterEach(async () => {
  expect(phone.unanswered).toEqual([])
  await phone.close()
})

const button = (name: string) => phone.page.getByRole('button', { name, exact: true })
const link = (place: string) => `https://www.vixo.example/app/${place}`

test('a customer signs in, is brought back by a push message and a link, pays, and leaves nothing behind', async () => {
  let page = await phone.start()
  await page.getByText('Sign In').click()
  await page.getByLabel('Username or Email').fill('customer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('correct horse')
  await button('Sign In').click()
  await button('ENABLE NOTIFICATIONS').click()
  await page.waitForURL('**/home')
  await phone.end()

  const defaultAction = { type: 'openUrl', data: link('rewards') }
  page = await phone.start({ push: { itbl: JSON.stringify({ messageId: 'm', campaignId: 1, defaultAction }) } })
  await page.waitForURL('**/rewards*')
  phone.back()
  await page.waitForURL('**/home')
  await phone.end()

  // The back button leaves the app from home alone, wherever a link has led.
  page = await phone.start({ link: link('topics') })
  await page.waitForURL('**/topics*')
  phone.back()
  await page.waitForURL('**/home')
  expect(phone.callsOf('App.minimizeApp')).toEqual([])
  phone.back()
  await expect.poll(() => phone.callsOf('App.minimizeApp')).toHaveLength(1)
  await phone.end()

  page = await phone.start({ link: link('add-funds') })
  await page.getByLabel('Amount').fill('30')
  await button('Add funds').click()
  await page.getByText('$54.50').waitFor()

  // A log-out loads the app anew, but the phone hasn't ended it: the link is old, and the outside services' clients go on.
  const once = ['App.getLaunchUrl', 'AppsFlyerPlugin.initSDK', 'SessionRecording.startWithConfiguration']
  const times = () => once.map((method) => phone.callsOf(method).length)
  await expect.poll(times).toEqual([1, 1, 1])
  await button('Log Out').click()
  await page.getByRole('dialog', { name: 'Log Out' }).getByRole('button', { name: 'Log Out' }).click()
  await expect.poll(() => phone.callsOf('AppsFlyerPlugin.setCustomerUserId')).toEqual([{ cuid: 'visitor' }])
  expect(times()).toEqual([1, 1, 1])
  expect(page.url()).toMatch(/\/home$/)
})

test('a page from outside closes when its customer has gone, and keeps nobody waiting once it is gone itself', async () => {
  const page = await phone.start()
  await page.getByText('Learn more about').click()
  await expect.poll(() => phone.callsOf('InAppBrowser.openInWebView')).toHaveLength(1)
  phone.back()
  await expect.poll(() => phone.inAppBrowser).toEqual(['opened', 'closed'])

  await page.getByText('Sign In').click()
  await button('continue with google').click()
  // A tapped push message closes the browser, which tells nobody.
  await expect
    .poll(async () => {
      phone.tell('App', 'resume', null)
      await button('continue with google')
        .click({ timeout: 2000 })
        .catch(() => {})
      return phone.callsOf('Browser.open').length
    })
    .toBeGreaterThan(1)
})
