import { beforeEach, expect, test } from 'vitest'
import { ApiClient } from '#core/network/index.ts'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { HoroscopeAccount } from '#data/configuration.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { UserAccount } from '#data/models/account.ts'
import configuration from '../../../config/app_config_production.json' with { type: 'json' }
import { HoroscopesDetailController } from './detail/horoscopes-detail-controller.ts'
import { feedPreview, feedText } from './feed/feed-text.ts'
import { HoroscopeRepository } from './feed/horoscope-repository.ts'
import { periodDateText } from './feed/periods.ts'
import { HoroscopesController } from './home/horoscopes-controller.ts'

let market: TestMarketplace
/** The addresses that the feed was asked for. */
let asked: URL[]

beforeEach(() => {
  market = customerMarketplace()
  asked = []
})

function parts() {
  const fetch: typeof globalThis.fetch = (...call) => {
    asked.push(new URL(String(call[0])))
    return market.fetch(...call)
  }
  const feed = new ApiClient('http://localhost/sandbox/horoscopes/', { fetch, report: () => {} })
  const account = new HoroscopeAccount(configuration.services.horoscopeAccount)
  return {
    horoscopes: new HoroscopeRepository(feed, account),
    user: market.services.get(storedUser),
    analytics: { trackEvent: () => {} },
    clock: market.clock,
  }
}
const daysAsked = () => asked.map(({ searchParams }) => searchParams.get('ladate'))

test.each([
  ['2026-12-25T12:00:00', 'Friday December 25, 2026', 'Saturday December 26, 2026', 'December 21 - 27, 2026'],
  ['2026-12-31T23:30:00', 'Thursday December 31, 2026', 'Friday January 01, 2027', 'December 28 - January 3, 2027'],
  // In some places these days have 23 or 25 hours.
  ['2026-03-07T23:30:00', 'Saturday March 07, 2026', 'Sunday March 08, 2026', 'March 2 - 8, 2026'],
  ['2026-11-01T00:30:00', 'Sunday November 01, 2026', 'Monday November 02, 2026', 'October 26 - November 1, 2026'],
])('the days around %s', (time, ...texts) => {
  const now = new Date(time)
  expect((['today', 'tomorrow', 'weekly'] as const).map((period) => periodDateText(period, now))).toEqual(texts)
})

test('what the feed writes for web pages becomes text, and never markup', () => {
  const text = 'You&#39;ll see.<br><br>Later<br />&lt;img src=x&gt;'
  expect(feedText(text)).toBe("You'll see.\n\nLater\n<img src=x>")
  expect(feedPreview(text)).toBe("You'll see. Later <img src=x>")
})

test('the tab loads anew for another customer and on another day, and after a failure', async () => {
  const tab = new HoroscopesController(parts())
  const load = async () => {
    await tab.handled({ type: 'load' })
    return tab.state
  }
  expect(await load()).toMatchObject({ isUserSignedIn: false, userSymbol: null, todayHoroscope: null })
  expect(asked).toEqual([])

  await market.signIn()
  market.control.disturb('/sandbox/horoscopes/*', { answer: 'garbage', times: 1 })
  expect(await load()).toMatchObject({ userSymbol: 'aries', todayHoroscope: null, isLoading: false })
  expect((await load()).todayHoroscope?.title).toBe('Aries today')
  await load()
  expect(asked).toHaveLength(2)
  await market.clock.advance(24 * 3600_000)
  await load()
  expect(new Set(daysAsked()).size).toBe(2)

  const user = market.services.get(storedUser)
  await user.saveStoredUser(new UserAccount({ ...(await user.getStoredUser())!, birthDate: '1900-01-01T00:00:00' }))
  expect(await load()).toMatchObject({ isUserSignedIn: true, userSymbol: null, todayHoroscope: null })
})

test('of several periods in a row only the last one is asked for, and nothing once the page has gone', async () => {
  const page = new HoroscopesDetailController(parts(), 'leo')
  page.add({ type: 'loadHoroscopeDetail', period: 'today' })
  page.add({ type: 'loadHoroscopeDetail', period: 'monthly' })
  const tomorrow = page.handled({ type: 'loadHoroscopeDetail', period: 'tomorrow' })
  await market.clock.advance(500)
  await tomorrow
  expect(page.state).toMatchObject({ horoscopeDetailPeriod: 'tomorrow', isLoadingDetail: false })
  expect(page.state.horoscopeContent?.title).toBe('Leo today')
  expect(asked).toHaveLength(1)

  page.add({ type: 'loadHoroscopeDetail', period: 'weekly' })
  await market.clock.advance(100)
  page.close()
  await market.clock.advance(500)
  expect(asked).toHaveLength(1)
})
