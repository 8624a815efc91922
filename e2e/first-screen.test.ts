import { expect, test } from 'vitest'
import { mostForHome } from '../build/early-requests.ts'
import { loadedForStart, sizeOfStart } from './first-screen.ts'
import { app, page, phone } from './journey.ts'

test('home starts with little JavaScript', async () => {
  await app.signIn(phone, 'customer@example.com')
  expect(await sizeOfStart(page, '/home')).toBeLessThan(mostForHome)
})

test('a screen and the configuration are asked for before the first script has come', async () => {
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url()))
  let letFirstScriptLoad = () => {}
  const isFree = new Promise<void>((resolve) => {
    letFirstScriptLoad = resolve
  })
  await page.route('**/assets/index-*.js', async (route) => {
    await isFree
    await route.continue()
  })
  await page.goto('/topics/advisorsListBottomNav/categorySearch/195', { waitUntil: 'commit' })
  for (const file of [/search-screen-.*\.js$/, /search-screen-.*\.css$/, /app_configuration_production$/])
    await expect.poll(() => asked.some((address) => file.test(address))).toBe(true)
  letFirstScriptLoad()
  await page.getByRole('textbox').waitFor()
})

test('each file of the app comes once, also where it is loaded anew, as when a customer goes', async () => {
  const files = async () => (await loadedForStart(page)).filter(({ name }) => name.includes('/assets/'))
  const come = async () => (await files()).filter(({ transferSize }) => transferSize > 0).map(({ name }) => name)
  await page.goto('/home')
  const names = await come()
  expect(names).toEqual([...new Set(names)])
  await page.reload()
  expect(await files()).not.toEqual([])
  // Some pictures may not have been there before.
  expect((await come()).filter((name) => names.includes(name))).toEqual([])
})
