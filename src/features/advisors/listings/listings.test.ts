import { beforeEach, expect, test } from 'vitest'
import { catchRaised } from '#core/controller/test-raised.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { FetchFavoriteListings, FilterParams, ListingSort, PriceRange } from '#data/models/listing-filters.ts'
import { Favorites } from './favorites.ts'
import { countModel, countQuery, searchQuery } from './listing-queries.ts'
import { Listings } from './listings.ts'
import { StoredFilters } from './stored-filters.ts'

let marketplace: TestMarketplace
let listings: Listings
let favorites: Favorites

beforeEach(() => {
  marketplace = new TestMarketplace()
  listings = new Listings(marketplace.api, 'ios', marketplace.clock)
  favorites = new Favorites(marketplace.api, new StoredUser(marketplace.store))
})

const everybody = new FilterParams({ status: 'any' })
const search = (more: object = {}) => ({ categoryId: 195, pageNumber: 1, limit: 20, filter: everybody, ...more })

test('asks for advisors in the words of the marketplace', () => {
  const filter = new FilterParams({
    sortedBy: new ListingSort({ id: 7, defaultSort: true, displayName: 'Featured' }),
    filteredBy: 'call',
    priceRange: new PriceRange({ type: 'custom', min: 12, max: 4 }),
    skillsSet: new Set(['clairvoyant', 'clairaudient']),
    toolsSet: new Set(['reiki']),
  })
  expect(searchQuery({ categoryId: 588, pageNumber: 0, limit: 20, filter, keyword: '' })).toEqual({
    pageNumber: 1,
    limit: 20,
    categoryId: 588,
    listingtype: 0,
    callAvailability: 2,
    chatAvailability: null,
    sortType: 7,
    randomization: 'None',
    skills: '12, 10',
    tools: '2',
    specialties: null,
    maxPrice: 4,
    minPrice: 12,
    optedIntoOffer: null,
    topRated: true,
    keyword: null,
  })
  expect(countQuery(countModel(588, filter))).toMatchObject({
    ...{ term: 588, categories: 588, listingType: 'Call', availabilities: [0], SortType: 7 },
    ...{ skills: [12, 10], specialties: [], tools: [2], priceMin: 4, priceMax: 12 },
  })
})

test('the fixed price ranges count with their own bounds', () => {
  const priceRange = new PriceRange({ type: 'rangeB', min: 1, max: 99 })
  expect(countModel(195, new FilterParams({ priceRange }))).toMatchObject({ priceMin: 3, priceMax: 6 })
})

test('a count fits its list, and is unknown rather than zero when it fails', async () => {
  const { totalCount } = await listings.searchListings(search())
  expect(await listings.countListings(195, everybody)).toBe(totalCount)
  marketplace.control.disturb('GET /api/listings/count', { answer: 500 })
  expect(await listings.countListings(195, everybody)).toBeNull()
})

test('neither a marketplace that hangs nor a full store keeps a newcomer from the advisors', async () => {
  const raised = catchRaised()
  marketplace.control.disturb('GET /api/listing*', { answer: 'silence' })
  marketplace.phone.vault.set = () => Promise.reject(new Error('No room left'))
  const { api, store, clock } = marketplace
  const sortedBy = new ListingSort({ id: 7, defaultSort: true, displayName: 'Featured' })
  const filters = new StoredFilters(api, store, [sortedBy], clock)
  expect(await filters.loadFilterParamsFor(null)).toMatchObject({ sortedBy, dealsOnly: true })
  const count = listings.countListings(195, everybody)
  await clock.advance(5_000)
  expect(await count).toBeNull()
  expect(raised).toEqual([new Error('No room left')])
})

test('an advisor is the same in a list, alone and as a profile', async () => {
  const [first] = (await listings.searchListings(search())).listings!
  expect((await listings.fetchListing(first!.id)).equals(first)).toBe(true)
  const profile = await listings.fetchAdvisorProfile(first!.id, 195)
  expect(profile.toAdvisorListing()).toMatchObject({ id: first!.id, advisor: first!.advisor, status: first!.status })
  const reviews = await listings.fetchReviews(first!.id, 0)
  expect(reviews?.totalCount).toBe(first!.reviewCount)
})

test('a heart is still there when the favorites are asked for', async () => {
  await marketplace.signIn()
  const wish = new FetchFavoriteListings({ pageNumber: 1, limit: 50, sortType: 'dateAdded' })
  const before = await favorites.fetchFavoriteListings(wish)
  const stranger = (await listings.searchListings(search())).listings!.find(({ isFavorite }) => !isFavorite)!
  await favorites.toggleFavoriteListing(stranger.id, true)
  const after = await favorites.fetchFavoriteListings(wish, 'home')
  expect(after.totalCount).toBe(before.totalCount + 1)
  expect(after.listings!.find(({ id }) => id === stranger.id)?.isFavorite).toBe(true)
})

test('a heart whose answer got lost stays, where the marketplace has it', async () => {
  await marketplace.signIn()
  const { id } = (await listings.searchListings(search())).listings!.find(({ isFavorite }) => !isFavorite)!
  const shown: boolean[] = []
  favorites.listen(({ isFavorite }) => shown.push(isFavorite))
  marketplace.control.disturb('POST /api/Listing/*/favorite', { answer: 'lost' })
  const heart = favorites.toggleFavoriteListing(id, true)
  await marketplace.clock.advance(60_000)
  expect(await heart).toBe(true)
  expect(shown).toEqual([true, true])
})

test('filters come with an order, and stay as they were left', async () => {
  const filters = new StoredFilters(marketplace.api, marketplace.store, [])
  const sorts = await filters.fetchListingSorts()
  const fresh = await filters.loadFilterParams()
  expect(fresh.sortedBy).toEqual(sorts.find(({ defaultSort }) => defaultSort))
  await filters.storeFilterParams(fresh.with({ filteredBy: 'chat' }))
  expect((await filters.loadFilterParams()).filteredBy).toBe('chat')

  const another = new ListingSort({ id: 77, defaultSort: true, displayName: 'Another' })
  const configuredOtherwise = new StoredFilters(marketplace.api, marketplace.store, [another])
  await marketplace.store.remove('filter_params')
  expect((await configuredOtherwise.loadFilterParams()).sortedBy).toEqual(another)
  await expect
    .poll(() => configuredOtherwise.loadFilterParams())
    .toMatchObject({ sortedBy: { id: fresh.sortedBy!.id } })

  const configured = sorts.map((sort) =>
    sort.with({ sortType: sort.id === fresh.sortedBy!.id ? 'FeaturedListings' : '' }),
  )
  expect(new StoredFilters(marketplace.api, marketplace.store, configured).isFeaturedSortOption(fresh.sortedBy)).toBe(
    true,
  )
  expect(filters.isFeaturedSortOption(fresh.sortedBy)).toBe(false)
})

test.each([
  ['the first one is slow', { delay: 1000, times: 1 }],
  ['both are refused', { answer: 500 }],
])('a heart that is given and taken again is taken, also when %s', async (_, disturbance) => {
  await marketplace.signIn()
  const { id } = (await listings.searchListings(search())).listings!.find(({ isFavorite }) => !isFavorite)!
  const shown: boolean[] = []
  favorites.listen(({ isFavorite }) => shown.push(isFavorite))
  marketplace.control.disturb('POST /api/Listing/*/favorite', disturbance)
  const taps = [favorites.toggleFavoriteListing(id, true), favorites.toggleFavoriteListing(id, false)]
  await marketplace.clock.advance(1000)
  await Promise.all(taps)
  expect(shown).toEqual([true, false, false])
  expect((await listings.fetchListing(id)).isFavorite).toBe(false)
})
