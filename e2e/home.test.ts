import { expect, test } from 'vitest'
import { app, closeMessage, page, phone } from './journey.ts'

/** Home waits some seconds for a streak. One that comes later has no place before the next visit. */
async function awaitStreak() {
  const streak = page.getByLabel('Daily streak')
  if (await streak.count()) await streak.getByText('DAY STREAK').waitFor()
}

const tab = (name: string) => page.getByRole('navigation', { name: 'Main' }).getByRole('button', { name })
/** The customer has read their notifications some time ago. */
async function leaveNews() {
  await page.getByRole('button', { name: 'Not now' }).click()
  // A tap that still meets its shade would scroll the page until it meets something else.
  await page.getByRole('dialog').waitFor({ state: 'detached' })
}

test('home is where the customer left it, also after another tab', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/home')
  await leaveNews()
  await page.getByText('AWAKEN: 1240 pts').waitFor()
  await page.getByRole('button', { name: 'Balance: $24.50' }).waitFor()
  await awaitStreak()
  await page.getByRole('region', { name: '20% Off Today' }).locator('s').first().waitFor()

  const tarot = page.getByRole('region', { name: 'Tarot Readers' })
  // On the screen: what came too late for this visit stands above it in the next.
  const place = async () => Math.round((await tarot.boundingBox())?.y ?? 0)
  expect(await place()).toBeGreaterThan(844)
  await tarot.scrollIntoViewIfNeeded()
  await tarot.evaluate((row) => row.scrollBy({ left: 352 }))
  const before = await place()
  const isSame = async () => {
    await expect.poll(place).toBe(before)
    await expect.poll(() => tarot.evaluate((row) => Math.round(row.scrollLeft))).toBe(352)
  }
  await tarot.locator('article').nth(1).getByRole('heading').click()
  await page.getByText('readings since').waitFor()
  await page.goBack()
  await isSame()
  await tab('Explore').click()
  await page.getByText('Get Advice').waitFor()
  await tab('Home').click()
  await isSame()

  const seeAll = tarot.getByRole('button', { name: 'See All' })
  await seeAll.scrollIntoViewIfNeeded()
  const atTheEnd = await place()
  await seeAll.click()
  await page.getByRole('heading', { name: 'Tarot Readers', level: 1 }).waitFor()
  await page.goBack()
  await expect.poll(place).toBe(atTheEnd)
})

test('whoever knows nobody is matched, looks at an advisor, and keeps one', async () => {
  await app.control('PUT /choice', { panel: 'Advisors', row: 'everybody', setting: 'come and go', choice: 'no' })
  await app.signIn(phone, 'greta@example.com')
  await page.goto('/home')
  await closeMessage()
  await page.getByRole('button', { name: 'Explore categories' }).click()
  await page.getByRole('button', { name: 'Tarot Readers' }).click()
  for (const place of ['advisorsListBottomNav', 'topics', 'home']) {
    await page.waitForURL(`**/${place}`)
    if (place !== 'home') await page.goBack()
  }
  await page.getByRole('button', { name: 'Get Matched' }).click()
  await page.getByRole('button', { name: 'Next' }).click()
  for (const answer of ['Love', 'Tarot', 'No']) await page.getByRole('button', { name: answer, exact: true }).click()
  await page.getByText('Is this the one?').click()
  await page.getByRole('button', { name: 'Show Results' }).click()
  await page.getByRole('button', { name: 'Not right now' }).click()

  const matches = page.getByRole('region', { name: 'Your matches' })
  await matches.evaluate((row) => row.scrollBy({ left: 312 }))
  const dots = page.getByRole('img', { name: 'Page 2 of 4' })
  await dots.waitFor()
  const names = await matches.getByRole('heading').allTextContents()
  await page.getByRole('button', { name: 'ChatButton' }).click()
  await expect.poll(() => page.url()).toContain('preConversation')
  await page.goBack()
  await dots.waitFor()
  expect(await matches.getByRole('heading').allTextContents()).toEqual(names)

  await page.getByRole('button', { name: 'Explore More Advisors' }).click()
  const first = page.getByRole('region', { name: 'Love & Relationships' }).locator('article').first()
  const name = await first.getByRole('heading').textContent()
  await first.getByRole('button', { name: 'Like Button' }).click()
  await page.getByRole('region', { name: 'My Favorite Advisors' }).getByRole('heading', { name: name! }).waitFor()
})

test('nothing moves under a finger while home loads slowly, or without an answer', async () => {
  await app.signIn(phone, 'customer@example.com')
  await app.control('POST /disturbances', { call: 'GET /api/v2/*', delay: 1_000 })
  await app.control('POST /disturbances', { call: 'GET /api/loyalty/*', delay: 500 })
  // The advisors of one topic hold up no others.
  await app.control('POST /disturbances', { call: 'GET /api/v2/listings', delay: 60_000, times: 1 })
  await page.addInitScript(() => {
    const shifts: number[] = []
    Object.assign(window, { shifts })
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) shifts.push((entry as unknown as { value: number }).value)
    }).observe({ type: 'layout-shift', buffered: true })
  })
  await page.goto('/home')
  const topics = ['Love & Relationships', 'Tarot Readers', 'Psychic Mediums', 'Life Questions']
  const areAllButOneThere = (topics: string[]) =>
    topics.filter((topic) => document.querySelector(`[aria-label="${topic}"]`)).length === 3
  await page.waitForFunction(areAllButOneThere, topics)
  await awaitStreak()
  const shifts = await page.evaluate(() => (window as unknown as { shifts: number[] }).shifts)
  expect(shifts.reduce((sum, value) => sum + value, 0)).toBeLessThan(0.01)
})

test.each(['holds what is in sight', 'doesn’t'])(
  'what came too late for the last visit moves nothing in the next, where the browser %s',
  async (habit) => {
    await app.signIn(phone, 'customer@example.com')
    await app.control('POST /disturbances', { call: 'GET /api/loyalty/users/*/streaks', delay: 8_000, times: 1 })
    const arrival = page.waitForResponse(/loyalty\/users\/\d+\/streaks$/)
    if (habit === 'doesn’t')
      await page.addInitScript(() => {
        const supports = CSS.supports as (...what: string[]) => boolean
        CSS.supports = (...what: string[]) => what[0] !== 'overflow-anchor' && supports(...what)
      })
    await page.goto('/home')
    await leaveNews()
    if (habit === 'doesn’t') await page.addStyleTag({ content: '* { overflow-anchor: none }' })
    const tarot = page.getByRole('region', { name: 'Tarot Readers' })
    const place = async () => Math.round((await tarot.boundingBox())?.y ?? 0)
    await tarot.scrollIntoViewIfNeeded()
    const before = await place()
    expect(await page.getByLabel('Daily streak').count()).toBe(0)
    const visitAdvisor = async () => {
      // A tap of the tool's own would scroll.
      await tarot.getByRole('heading').getByRole('button').first().dispatchEvent('click')
      await page.waitForURL('**/advisorDetail')
      await arrival
      await page.goBack()
      await page.waitForURL('**/home')
    }
    // The answer may reach the page a moment after the network, and then waits for one more visit.
    const streak = page.getByLabel('Daily streak')
    await expect.poll(() => visitAdvisor().then(() => streak.count()), { interval: 1_000 }).toBe(1)
    await expect.poll(place).toBe(before)

    // What comes in below while a finger scrolls takes nothing back.
    const way = await tarot.evaluate(async (row) => {
      const home = row.parentElement!.parentElement!
      const start = home.scrollTop
      home.scrollTop -= 100
      home.append(document.createElement('i'))
      await new Promise(requestAnimationFrame)
      return home.scrollTop - start
    })
    expect(way).toBe(-100)
  },
)

test('without a network home says so, and comes back by itself', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/home')
  await leaveNews()
  const love = page.getByRole('region', { name: 'Love & Relationships' })
  const last = page.getByRole('region', { name: 'Tarot Readers' })
  const place = async () => Math.round((await last.boundingBox())?.y ?? 0)
  await last.scrollIntoViewIfNeeded()
  const before = await place()
  await phone.setOffline(true)
  await love.waitFor({ state: 'detached' })
  // A tap of the tool's own would scroll.
  await page.getByRole('button', { name: 'Balance' }).dispatchEvent('click')
  await page.getByText('No Internet Connection').waitFor()
  await phone.setOffline(false)
  await expect.poll(place).toBe(before)
  await page.getByText('No Internet Connection').waitFor({ state: 'detached' })
})
