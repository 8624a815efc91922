import { beforeEach, expect, test } from 'vitest'
import { TestClock } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Offers } from '#data/customer/offers.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { Advisor, AdvisorListings, Data, ListingOffer } from '#data/models/listing.ts'
import { FetchFavoriteListings } from '#data/models/listing-filters.ts'
import { OfferBannerController } from '../banners/offer-banner-controller.ts'
import { Favorites } from './favorites.ts'

let marketplace: TestMarketplace
let offers: Offers
let user: StoredUser

beforeEach(() => {
  marketplace = new TestMarketplace()
  user = new StoredUser(marketplace.store)
  offers = new Offers(marketplace.api, user, marketplace.store, marketplace.clock)
})

test.each([
  { who: 'a visitor', banner: '3 free minutes', profile: '3 free minutes' },
  { who: 'a new customer', email: 'olivia@example.com', banner: '3 free minutes', profile: '3 free minutes' },
  { who: 'a customer who has had the free minutes', email: 'olivia@example.com', hasHadThem: true, profile: '' },
  // A bonus on the next payment makes no advisor cheaper.
  { who: 'a customer of old', email: 'customer@example.com', banner: 'Add $20, get $5 more', profile: '' },
])('$who hears of "$banner"', async ({ email, hasHadThem, banner, profile }) => {
  if (email) await marketplace.signIn(email)
  if (hasHadThem) {
    const { specialOffer } = (await marketplace.api.post('special-offers', {})).body as { specialOffer: object }
    const body = { specialOffer: { ...specialOffer, isOfferAssociatedAndNotRewarded: false } }
    marketplace.control.disturb('GET /api/special-offers', { answer: 200, body })
  }
  expect((await offers.fetchRedeemableSpecialOffer())?.tinyDescription).toBe(banner)
  const title = (of: object) => offers.offerTitleForListing(new Data({ listingId: 7, ...of }))
  const advisor = new Advisor({ optedIntoOffers: true })
  expect(await title({ advisor })).toBe(profile)
  expect(await title({})).toBe('')
  const offer = new ListingOffer({ shortDescription: 'First 5 mins free' })
  expect(await title({ advisor, offer })).toBe('First 5 mins free')
})

test('an offer that cannot be loaded is none', async () => {
  marketplace.control.disturb('POST /api/special-offers', { answer: 500 })
  expect(await offers.fetchSpecialOffer()).toBeNull()
  await marketplace.signIn('olivia@example.com')
  marketplace.control.disturb('GET /api/special-offers', { answer: 'garbage' })
  expect(await offers.fetchSpecialOffer()).toBeNull()
})

test('what is known of a waived fee stays while it cannot be asked for', async () => {
  expect(await offers.fetchSessionFeeEligibility()).toBeNull()
  await marketplace.signIn()
  const known = await offers.fetchSessionFeeEligibility()
  expect(known).toMatchObject({ thresholdMinutes: 10 })
  marketplace.control.isOffline = true
  expect(await offers.fetchSessionFeeEligibility()).toBe(known)
})

test('a page begins with the offer that the one before it has found', async () => {
  await marketplace.signIn()
  const first = new OfferBannerController(offers, marketplace.clock)
  first.begin()
  expect(first.state.offerBanner).toBeNull()
  await expect.poll(() => first.state.offerBanner).not.toBeNull()
  expect(new OfferBannerController(offers, marketplace.clock).state).toEqual(first.state)

  // Its own page may have been left while it was being granted.
  marketplace.control.choose('Customers', 'customer@example.com', 'offer to redeem', 'none')
  await offers.forget(offers.last.offer!.id)
  await expect.poll(() => first.state.offerBanner).toBeNull()
})

test('an offer that is found too late pushes nothing away, and is there the next time', async () => {
  await marketplace.signIn()
  const banner = new OfferBannerController(offers, marketplace.clock)
  banner.begin()
  await banner.handled({ type: 'contentShown' })
  marketplace.control.disturb('GET /api/users/*/prequalified-offers', { delay: 2_000 })
  const loading = banner.handled({ type: 'load' })
  await marketplace.clock.advance(2_000)
  await loading
  expect(offers.last.offer).not.toBeNull()
  expect(banner.state.offerBanner).toBeNull()
  banner.add({ type: 'load' })
  await expect.poll(() => banner.state.offerBanner).not.toBeNull()
})

test('an offer is there after a restart, also where nobody has asked for the fee', async () => {
  await marketplace.signIn()
  const offer = await offers.fetchRedeemableSpecialOffer()
  const { last } = new Offers(marketplace.api, user, marketplace.store, marketplace.clock)
  await last.recall()
  expect(last.offer).toEqual(offer)
  expect([last.areKnown(['offer']), last.areKnown(['sessionFee'])]).toEqual([true, false])
})

test('an offer that has ended before a restart isn’t there after it', async () => {
  await marketplace.signIn()
  const { expirationDate } = (await offers.fetchRedeemableSpecialOffer())!
  const later = new TestClock()
  await later.advance(expirationDate.toDate().getTime() + 1)
  const { last } = new Offers(marketplace.api, user, marketplace.store, later)
  await last.recall()
  expect([last.offer, last.areKnown(['offer'])]).toEqual([null, false])
})

test('pages begin with what was found before a restart, and wait a moment for it where nothing was', async () => {
  const kinds = ['offer', 'sessionFee'] as const
  const restart = () => new Offers(marketplace.api, user, marketplace.store, marketplace.clock)
  await marketplace.signIn()
  marketplace.control.disturb('GET /api/users/*', { delay: 10_000, times: 1 })
  let canBegin = false
  void offers.last.whenKnown(kinds).then(() => {
    canBegin = true
  })
  void offers.fetchSessionFeeEligibility()
  await marketplace.clock.advance(200)
  expect(canBegin).toBe(false)
  await marketplace.clock.advance(200)
  expect(canBegin).toBe(true)

  const [offer, fee] = [await offers.fetchRedeemableSpecialOffer(), await offers.fetchSessionFeeEligibility()]
  marketplace.control.isOffline = true
  const { last } = restart()
  await last.whenKnown(kinds)
  expect([last.offer, last.sessionFee]).toEqual([offer, fee])
  await marketplace.signIn('olivia@example.com')
  const another = restart()
  await another.last.recall()
  expect(another.last.areKnown(kinds)).toBe(false)
})

test('what a visitor is answered after they have signed in is not kept for the customer', async () => {
  marketplace.control.disturb('POST /api/special-offers', { delay: 1000 })
  const answer = offers.fetchRedeemableSpecialOffer()
  await marketplace.clock.advance(500)
  await marketplace.signIn()
  await marketplace.clock.advance(500)
  expect(await answer).toBeNull()
})

test('advisors who give free minutes say so, the others stay as they are', async () => {
  await marketplace.signIn()
  const wish = new FetchFavoriteListings({ pageNumber: 1, limit: 5, sortType: 'mostRecentlyContacted' })
  const page = new Favorites(marketplace.api, user).fetchFavoriteListings(wish)
  const found = (await page).listings!
  const marked = (await offers.loadActiveAdvisorOffers(page)).listings!
  expect(marked.map(({ offer }) => offer?.shortDescription).slice(0, 2)).toEqual([
    'First 3 mins free',
    'First 5 mins free',
  ])
  expect(marked[4]).toBe(found[4])
  // Minutes that are sold on offer may not count with them all the same.
  expect(marked.map(({ advisor }) => advisor)).toEqual(found.map(({ advisor }) => advisor))
  // Other pages than lists open a profile as well.
  const profile = new Data({ listingId: found[0]!.id })
  expect((await offers.loadWithFreeMinutes(Promise.resolve(profile))).offer).toEqual(marked[0]!.offer)
  marketplace.control.disturb('GET /api/users/*/offers/advisor', { answer: 500 })
  expect((await offers.loadActiveAdvisorOffers(page)).listings).toBe(found)
})

test('offers that nobody answers for keep no customer from the advisors', async () => {
  await marketplace.signIn()
  marketplace.control.disturb('GET /api/users/*offers*', { answer: 'silence' })
  const page = new AdvisorListings({ listings: [] })
  const loading = Promise.all([offers.loadActiveAdvisorOffers(Promise.resolve(page)), offers.fetchSpecialOffer()])
  await marketplace.clock.advance(5_000)
  expect((await loading)[0].listings).toEqual([])
  expect((await loading)[1]).toBeNull()
})
