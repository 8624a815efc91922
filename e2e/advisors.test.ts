import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { app, page, phone, reportedTo } from './journey.ts'

const button = (name: string) => page.getByRole('button', { name, exact: true })
const cardOf = (name: string) => page.getByRole('article').filter({ has: button(name) })
const choose = (name: string, choice: string, setting = 'state') =>
  app.control('PUT /choice', { panel: 'Advisors', row: name, setting, choice })

/** While a list scrolls, no tap on its rows counts. */
const atRest = (list: Locator) =>
  list.evaluate(async (list) => {
    for (let still = 0; still < 5; still++) {
      await new Promise(requestAnimationFrame)
      if (getComputedStyle(list.querySelector('ul')!).pointerEvents === 'none') still = 0
    }
  })

test('from a topic to an advisor, who stays a favorite, and back to the same place', async () => {
  await app.signIn(phone, 'customer@example.com')
  await choose('everybody', 'no', 'come and go')
  await page.goto('/topics')
  await button('Tarot Readers').click()
  await page.getByRole('heading', { name: 'Tarot Readers', level: 1 }).waitFor()
  await page.goBack()
  await button('Psychic Readings').click()
  await button('Play introduction video').first().click()
  await page.waitForURL('**/VideoPlayerScreen')
  await page.goBack()
  await button('Show More Advisors').scrollIntoViewIfNeeded()
  const list = page.getByRole('region', { name: 'Psychic Readings' })
  await atRest(list)
  const lastCard = cardOf(await page.getByRole('article').last().getByRole('heading').innerText())
  const topOf = (card: Locator) => card.evaluate((card) => card.getBoundingClientRect().top)
  const lastTop = await topOf(lastCard)
  await button('Show More Advisors').click()
  await page.getByText('Showing 1-40 Of').waitFor({ state: 'attached' })
  // Those who are new begin where the customer has stopped.
  await expect.poll(() => topOf(lastCard)).toBe(lastTop)

  await button('Filter & Sort').click()
  await page.getByRole('radio', { name: 'Chat' }).check()
  await page.getByRole('radio', { name: '$3.00 to $6.00' }).check()
  await button('Show advisors').click()
  await button('Remove $3.00 - $6.00').waitFor()
  await page.getByText('Showing 1-40 Of').waitFor({ state: 'attached' })
  const first = await page.getByRole('article').first().getByRole('heading').innerText()
  await button('Show More Advisors').click()
  const [total] = (await page.getByText('Showing 1-60 Of').innerText()).match(/\d+$/)!

  await list.evaluate((list) => list.scrollTo({ top: 9000 }))
  await atRest(list)
  const stranger = page
    .getByRole('article')
    .filter({ has: page.getByRole('button', { name: 'Like Button', pressed: false }) })
    .nth(3)
  const name = await stranger.getByRole('heading').innerText()
  await button(name).scrollIntoViewIfNeeded()
  await atRest(list)
  const place = () => topOf(cardOf(name))
  const left = await place()
  await button(name).click()
  const profile = page.getByRole('main').filter({ hasText: 'Advisor Profile' })
  await profile.getByRole('heading', { name: 'Reviews' }).first().waitFor()
  await profile.getByRole('button', { name: 'Like Button' }).click()
  await profile.getByRole('button', { name: 'Like Button', pressed: true }).waitFor()

  // One who stood further up is gone by now.
  await choose(first, 'offline')
  await page.goBack()
  await page.getByText(`Showing 1-60 Of ${Number(total) - 1}`).waitFor()
  await cardOf(name).getByRole('button', { name: 'Like Button', pressed: true }).waitFor()
  await expect.poll(place).toBe(left)

  await button('Favorites').click()
  await button('Recently Contacted Available').click()
  await button('Date Added').click()
  await expect.poll(() => page.getByRole('article').first().getByRole('heading').innerText()).toBe(name)
})

test('a banner that came too late for a list’s last visit moves no advisor in the next', async () => {
  await app.signIn(phone, 'customer@example.com')
  await choose('everybody', 'no', 'come and go')
  let letFeeCome = () => {}
  const isFree = new Promise<void>((resolve) => {
    letFeeCome = resolve
  })
  const fee = /session-fee-eligibility$/
  await page.route(fee, (route) => isFree.then(() => route.continue()))
  const arrival = page.waitForResponse(fee)
  await page.goto('/topics/advisorsListBottomNav')
  await button('Show More Advisors').scrollIntoViewIfNeeded()
  await atRest(page.getByRole('region', { name: 'Psychic Readings' }))
  const name = await page.getByRole('article').last().getByRole('heading').innerText()
  const place = async () => (await cardOf(name).boundingBox())?.y
  const before = await place()
  const banner = page.getByText(/^Session Fee waived on/)
  expect(await banner.count()).toBe(0)
  const visitAdvisor = async () => {
    await button(name).click()
    await page.waitForURL('**/advisorDetail')
    letFeeCome()
    await arrival
    await page.goBack()
    await page.waitForURL('**/advisorsListBottomNav')
    return banner.count()
  }
  // The answer may reach the page a moment after the network, and then waits for one more visit.
  await expect.poll(visitAdvisor, { interval: 1_000 }).toBe(1)
  await expect.poll(place).toBe(before)
})

test('in another order, those count as seen who are in sight by then', async () => {
  await app.signIn(phone, 'customer@example.com')
  const start = Date.now() / 1000
  await page.goto('/topics/advisorsListBottomNav')
  const seen = async () => {
    const reports = await reportedTo('product analytics')
    const views = reports.filter(({ name }) => name === 'Advisor Listing Viewed').map(({ content }) => Object(content))
    // What the last journey's phone saw may arrive only now.
    return views.filter(({ time }) => time > start).map((view) => view.listing_id)
  }
  await expect.poll(seen).toHaveLength(2)
  const before = await seen()
  await button('Filter & Sort').click()
  await page.getByRole('radio', { name: 'Price: Low to High' }).check()
  await app.control('POST /disturbances', { call: 'GET /api/v2/listings', delay: 1_000, times: 1 })
  await button('Show advisors').click()
  await expect.poll(seen).toHaveLength(4)
  expect(before).not.toContain((await seen())[2])
})

test('a search finds its advisors, and they come and go while the customer looks', async () => {
  await app.signIn(phone, 'customer@example.com')
  await page.goto('/topics')
  await button('Search').click()
  await page.getByRole('textbox').fill('tarot')
  const isLive = page.waitForResponse(/realtime.+subscribe/)
  await button('Tarot').click()
  await page.getByRole('heading', { name: 'Tarot', level: 1 }).waitFor()

  const available = page.getByRole('article').filter({ hasText: 'AVAILABLE' }).first()
  const name = await available.getByRole('heading').innerText()
  await isLive
  await choose(name, 'busy')
  await cardOf(name).getByText('BUSY').waitFor()
  await button(name).click()
  await page.getByText('busy', { exact: true }).waitFor()
  await choose(name, 'available')
  await page.getByText('available', { exact: true }).waitFor()
  await page.goBack()
  await cardOf(name).getByText('AVAILABLE').waitFor()
})

test('a visitor looks around, and signs in to talk', async () => {
  await page.goto('/topics/advisorsListBottomNav?advisorListScreenTopicIdKey=588')
  await page.getByRole('heading', { name: 'Tarot Readers' }).waitFor()
  await button('ChatButton').first().click()
  await page.waitForURL('**/auth')
  await page.goBack()
  await button('Filter & Sort').waitFor()
})

test('a visitor who signs in on the way comes back to their favorites', async () => {
  await page.goto('/favorite')
  await page.getByText('No Favorites yet!').waitFor()
  await button('Search').click()
  await page.getByRole('textbox').fill('tara')
  await button('Tara').click()
  await page.getByRole('region', { name: 'Price and availability' }).getByRole('button').first().click()
  await button('sign in').click()
  await page.getByLabel('Username or Email').fill('customer@example.com')
  await page.getByLabel('Password', { exact: true }).fill('correct horse')
  await page.keyboard.press('Enter')
  await page.waitForURL(/Conversation$/)

  for (const place of ['advisorDetail', 'favoriteSearch', 'favorite']) {
    await page.goBack()
    await page.waitForURL(`**/${place}`)
  }
  await button('Recently Contacted Available').waitFor()
})
