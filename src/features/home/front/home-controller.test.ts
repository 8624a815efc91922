import { beforeEach, expect, test } from 'vitest'
import { reports } from '#core/analytics/index.ts'
import { realTime } from '#core/realtime/index.ts'
import { marketingCampaigns, serviceSettings } from '#data/configuration.ts'
import { customerBalance } from '#data/customer/customer-balance.ts'
import { loyalty } from '#data/customer/loyalty-programme.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { RTAdvisorAvailability } from '#data/models/advisor-availability.ts'
import { MarketingCampaigns } from '#data/models/remote-content.ts'
import { availabilityChannelManager } from '#features/advisors/index.ts'
import type { HomeController } from './home-controller.ts'
import { LastHome } from './home-state.ts'
import { registerHome } from './register.ts'
import { sharedHome } from './shared-home.ts'

let market: ReturnType<typeof customerMarketplace>
let tellChange: ((change: RTAdvisorAvailability) => void)[]

beforeEach(() => {
  market = customerMarketplace()
  tellChange = []
  const { services, control } = market
  const campaigns = MarketingCampaigns.fromJson(JSON.parse(control.remoteEntries.get('campaign_production')!))
  services.lazySingleton(marketingCampaigns, () => campaigns)
  services.lazySingleton(serviceSettings, () => ({}) as never)
  services.lazySingleton(reports, () => ({ allowShortBreakForAnotherApp() {} }) as never)
  services.lazySingleton(realTime, () => ({}) as never)
  services.load(registerHome)
  services.load(() => {
    const channels = {
      createWatcher(onChange: (change: RTAdvisorAvailability) => void) {
        tellChange.push(onChange)
        return { watchListingsAvailability() {}, stop() {}, close() {} }
      },
    }
    services.lazySingleton(availabilityChannelManager, () => channels as never)
  })
})

const isLoading = ({ state }: HomeController) =>
  !state.isReady ||
  state.rows.some(({ listings, hasFailed }) => !listings && !hasFailed) ||
  (!state.isVisitor && (!state.standing || (state.streak === undefined && !state.hasStreakFailed)))

const loaded = (home: HomeController) => expect.poll(() => isLoading(home), { interval: 5 }).toBe(false)

async function open(email?: string) {
  if (email) await market.signIn(email)
  await market.services.get(storedUser).getStoredUser()
  const home = market.services.get(sharedHome).current()
  home.add({ type: 'shown' })
  await loaded(home)
  return home
}
const titles = ({ state }: HomeController) =>
  state.rows.filter(({ listings }) => listings?.length).map(({ topic }) => topic.title)
const favorites = ({ state }: HomeController) => state.favorites.listings?.map(({ id }) => id)

test('a customer finds what they have, what is on offer, and the advisors whom they know', async () => {
  const home = await open('customer@example.com')
  await expect.poll(() => favorites(home)).toHaveLength(5)
  expect(home.state).toMatchObject({
    standing: { tier: 'awaken', points: 1240 },
    streak: { daysInStreak: 2 },
    hasBalanceFailed: false,
  })
  expect(market.services.get(customerBalance).state?.monetary).toBe(24.5)
  expect(titles(home)).toEqual([
    '20% Off Today',
    'Love & Relationships',
    'Tarot Readers',
    'Psychic Mediums',
    'Life Questions',
  ])
  expect(home.state.rows.every(({ listings }) => listings!.length <= 5)).toBe(true)
})

test('whoever has never paid sees moderate prices, until the first payment', async () => {
  const home = await open('olivia@example.com')
  const prices = () => home.state.rows.flatMap(({ listings }) => listings!.map((each) => each.pricePerMinute!))
  expect(titles(home)).not.toContain('20% Off Today')
  expect(Math.max(...prices())).toBeLessThanOrEqual(15)
  const user = { id: 1002, firstBilledMinuteDate: '2026-01-01T00:00:00Z' }
  market.control.disturb('GET /api/users/current', { answer: 200, body: { user } })
  home.add({ type: 'load' })
  await expect.poll(() => titles(home), { interval: 5 }).toContain('20% Off Today')
})

test('as soon as a special offer is known to have begun, those who take part in it are shown', async () => {
  market.control.disturb('POST /api/special-offers', { answer: 200, body: { specialOffer: null } })
  const home = await open()
  const takePart = () =>
    home.state.rows.flatMap(({ listings }) => listings!.map(({ advisor }) => !!advisor?.optedIntoOffers))
  expect(takePart()).toContain(false)
  market.control.calm()
  home.add({ type: 'load' })
  await expect.poll(takePart, { interval: 5 }).not.toContain(false)

  // While nobody can be asked, it still counts.
  market.control.disturb('POST /api/special-offers', { answer: 500 })
  await home.handled({ type: 'loadRows' })
  expect(takePart()).not.toContain(false)
})

test.each([
  ['GET /api/v2/listings', 'Love & Relationships'],
  ['GET /api/users/*/settings/loyalty', null],
  ['GET /api/listing-sorts', null],
  ['GET /api/users/current', null],
])('without an answer to "%s" the rest of home is there', async (call, missing) => {
  market.control.disturb(call, { answer: 500, times: missing ? 1 : undefined })
  const home = await open('customer@example.com')
  const others = ['20% Off Today', 'Love & Relationships', 'Tarot Readers', 'Psychic Mediums', 'Life Questions']
  expect(titles(home)).toEqual(others.filter((title) => title !== missing))
  market.control.calm()
  if (missing) home.add({ type: 'retryRow', topicId: 635 })
  await expect.poll(() => titles(home), { interval: 5 }).toEqual(others)
})

test('what failed comes back by itself, long before home is loaded anew', async () => {
  const calls = ['v2/listings', 'users/*/balance', 'loyalty/users/*/streaks']
  for (const call of calls) market.control.disturb(`GET /api/${call}`, { answer: 500, times: 2 })
  const home = await open('customer@example.com')
  const seen = () => [titles(home).length, home.state.hasBalanceFailed, home.state.streak?.daysInStreak]
  await expect.poll(seen).toEqual([3, true, undefined])
  const seenLater = async () => {
    await market.clock.advance(5_000)
    return seen()
  }
  await expect.poll(seenLater).toEqual([5, false, 2])
  expect(market.events.filter(([name]) => name === 'Home Page Viewed')).toHaveLength(1)
})

test('points that are booked only after home has asked for them stand there too', async () => {
  market.control.disturb('POST /api/loyalty/users/*/events', { delay: 1_000 })
  await market.signIn()
  const reported = market.services.get(loyalty).reportPushEnabled()
  const home = await open()
  const points = () => home.state.standing !== 'none' && home.state.standing?.points
  expect(points()).toBe(1240)
  await market.clock.advance(1_000)
  await reported
  await expect.poll(points).toBe(1290)
})

test('whoever asks for the balance again sees at once that somebody is at it', async () => {
  market.control.disturb('GET /api/users/*/balance', { answer: 500 })
  const home = await open('customer@example.com')
  const hasFailed = () => home.state.hasBalanceFailed
  await expect.poll(hasFailed).toBe(true)
  market.control.disturb('GET /api/users/*/balance', { answer: 500, delay: 3_000 })
  await home.handled({ type: 'retryBalance' })
  expect(hasFailed()).toBe(false)
  await market.clock.advance(3_000)
  await expect.poll(hasFailed).toBe(true)
})

test('a campaign outlives a short outage', async () => {
  const home = await open('customer@example.com')
  market.control.disturb('GET /api/v2/listings/discounted', { answer: 500 })
  await home.handled({ type: 'loadRows' })
  expect(home.state.discounts).toHaveLength(1)
  expect(titles(home)).toContain('20% Off Today')
})

test('a topic without advisors moves none of those below it while somebody sees them', async () => {
  await market.signIn('customer@example.com')
  market.control.disturb('GET /api/v2/listings', { answer: 200, body: { data: [] }, delay: 1_000, times: 1 })
  const home = market.services.get(sharedHome).current()
  const love = () => home.state.rows.find(({ topic }) => topic.id === 635)
  home.add({ type: 'shown' })
  await expect.poll(() => titles(home)).toHaveLength(4)
  await market.clock.advance(1_000)
  await expect.poll(love).toMatchObject({ listings: [], hasPlace: true })
  await home.handled({ type: 'hidden' })
  expect(love()).toMatchObject({ hasPlace: false })
})

test('a heart counts everywhere at once, and goes back when it is refused', async () => {
  const home = await open('olivia@example.com')
  await expect.poll(() => favorites(home)).toEqual([])
  const advisor = home.state.rows[1]!.listings![0]!
  const hearts = () =>
    home.state.rows
      .flatMap(({ listings }) => listings!.filter(({ id }) => id === advisor.id))
      .map((each) => each.isFavorite)
  market.control.disturb('POST /api/Listing/*', { answer: 500, times: 1 })
  const seen: unknown[] = []
  home.listen(() => seen.push(favorites(home)!.length))
  home.add({ type: 'toggleFavorite', listingId: advisor.id, isFavorite: true })
  await expect.poll(() => [...new Set(seen)], { interval: 5 }).toEqual([1, 0])

  home.add({ type: 'toggleFavorite', listingId: advisor.id, isFavorite: true })
  await expect.poll(() => favorites(home), { interval: 5 }).toEqual([advisor.id])
  expect(new Set(hearts())).toEqual(new Set([true]))
})

test('when a favorite leaves, the next one moves up', async () => {
  const home = await open('customer@example.com')
  await expect.poll(() => favorites(home)).toHaveLength(5)
  const [first, ...others] = favorites(home)!
  home.add({ type: 'toggleFavorite', listingId: first!, isFavorite: false })
  await expect.poll(() => favorites(home)?.includes(first!), { interval: 5 }).toBe(false)
  await expect.poll(() => favorites(home), { interval: 5 }).toHaveLength(5)
  expect(favorites(home)!.slice(0, 4)).toEqual(others)
})

test('an advisor who leaves is offline in every row', async () => {
  const home = await open('customer@example.com')
  const { advisor } = home.state.rows[1]!.listings![0]!
  const offline = { status: 'offline', action: null }
  const change = RTAdvisorAvailability.fromJson({
    advisorId: advisor!.id,
    availability: { chat: offline, call: offline, status: 'offline' },
  })
  for (const tell of tellChange) tell(change)
  const states = () =>
    home.state.rows
      .flatMap(({ listings }) => listings!.filter((each) => each.advisor?.id === advisor!.id))
      .map(({ availability }) => availability?.chat.status)
  await expect.poll(() => new Set(states()), { interval: 5 }).toEqual(new Set(['offline']))
})

test('home is loaded anew as long as somebody sees it, and when they are back', async () => {
  const home = await open('customer@example.com')
  const views = () => market.events.filter(([name]) => name === 'Home Page Viewed').length
  expect(views()).toBe(1)
  await home.handled({ type: 'load' })
  expect(views()).toBe(2)
  home.add({ type: 'hidden' })
  await home.handled({ type: 'load' })
  expect(views()).toBe(2)
  home.add({ type: 'shown' })
  await expect.poll(views).toBe(3)

  // Whoever was on a page above it hasn't opened it again.
  home.add({ type: 'hidden' })
  market.control.disturb('GET /api/users/*/balance', { answer: 200, body: { monetary: 5 } })
  home.add({ type: 'shown', isBack: true })
  await expect.poll(() => market.services.get(customerBalance).state?.monetary).toBe(5)
  expect(views()).toBe(3)
})

test('a visitor who signs in on a page above home finds their own', async () => {
  const home = await open()
  expect(home.state).toMatchObject({ isVisitor: true, standing: null, streak: null, favorites: { listings: null } })
  const theirs = await open('olivia@example.com')
  expect(theirs).not.toBe(home)
  expect(theirs.state.standing).toMatchObject({ tier: 'discover' })
  expect(await open()).toBe(theirs)
})

test.each([
  ['customer@example.com', 'addFunds', 'Add Funds Clicked'],
  ['olivia@example.com', 'paymentMethod', 'Payment Methods Home Screen Clicked'],
])('%s comes to funds by the page "%s"', async (email, way, report) => {
  const home = await open(email)
  await home.handled({ type: 'addFundsTapped' })
  expect(home.state.wayToFunds?.take()).toBe(way)
  expect(market.events.at(-1)![0]).toBe(report)
  market.control.disturb('GET /api/users/*/payment-methods', { answer: 500 })
  await home.handled({ type: 'addFundsTapped' })
  expect(home.state.failure?.take()).toMatchObject({ code: 500 })
})

test('the next start begins with the places of the last one, whatever takes its time', async () => {
  await open('customer@example.com')
  await expect.poll(() => market.store.read('last_home', LastHome), { interval: 5 }).not.toBeNull()
  market.control.disturb('GET /api/*', { delay: 60_000 })
  market.services.load((services) => registerHome(services))
  const home = market.services.get(sharedHome).current()
  home.add({ type: 'shown' })
  await expect.poll(() => home.state.isReady, { interval: 5 }).toBe(true)
  expect(home.state).toMatchObject({ streak: { daysInStreak: 2 }, standing: null })
})

test.each([
  ['customer@example.com', { daysInStreak: 2 }],
  ['greta@example.com', null],
])('for %s, a streak that comes too late waits until home is seen again', async (email, streak) => {
  await market.signIn(email)
  market.control.disturb('GET /api/*settings/loyalty-streaks', { delay: 5_000 })
  const home = market.services.get(sharedHome).current()
  home.add({ type: 'shown' })
  await expect.poll(() => home.state.standing, { interval: 5 }).not.toBeNull()
  await market.clock.advance(3_000)
  await expect.poll(() => home.state.isReady, { interval: 5 }).toBe(true)
  const isFound = () => market.store.read('last_home', LastHome)
  expect(await isFound()).toBeNull()
  await market.clock.advance(3_000)
  await expect.poll(isFound, { interval: 5 }).not.toBeNull()
  expect(home.state.streak).toBeNull()
  await home.handled({ type: 'hidden' })
  await home.handled({ type: 'shown' })
  if (streak) expect(home.state.streak).toMatchObject(streak)
  else expect(home.state.streak).toBeNull()
})
