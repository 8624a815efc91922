import { beforeEach, expect, test } from 'vitest'
import { handled } from '#core/controller/test-handled.ts'
import { catchRaised } from '#core/controller/test-raised.ts'
import { type Favorites, favorites as favoritesToken } from '../listings/favorites.ts'
import { advisorsMarketplace } from '../test-advisors.ts'
import { type FavoritesController, type FavoritesEvent, favoritesController } from './favorites-controller.ts'
import { registerFavorites } from './register.ts'

let marketplace: ReturnType<typeof advisorsMarketplace>
let favorites: Favorites
let controller: FavoritesController

beforeEach(async () => {
  marketplace = advisorsMarketplace()
  marketplace.services.load(registerFavorites)
  await marketplace.signIn()
  favorites = marketplace.services.get(favoritesToken)
  controller = marketplace.services.get(favoritesController)
})

const names = () => controller.state.advisors.map(({ name }) => name!)

/** Sends the event and waits until what it loads has come, or has failed. */
const loaded = (event: FavoritesEvent) =>
  handled(controller, event, ({ isLoading, isFetchingMore }) => isLoading || isFetchingMore)

test('the chosen order stays for the next visit, and nobody stands in it twice', async () => {
  await loaded({ type: 'load' })
  await loaded({ type: 'load', sortType: 'nameAZ' })
  await loaded({ type: 'load', sortType: 'nameAZ' })
  expect(names()).toHaveLength(20)
  await loaded({ type: 'loadMore' })
  expect(names()).toEqual([...new Set(names())].sort())
  expect(names()).toHaveLength(23)
  expect(controller.state.hasMoreAdvisorsToLoad).toBe(false)

  controller = marketplace.services.get(favoritesController)
  await loaded({ type: 'load' })
  expect(controller.state.sortType).toBe('nameAZ')
})

test('a phone without room for the chosen order shows it all the same', async () => {
  const raised = catchRaised()
  marketplace.phone.vault.set = () => Promise.reject(new Error('No room left'))
  await loaded({ type: 'load', sortType: 'nameAZ' })
  expect(controller.state).toMatchObject({ sortType: 'nameAZ', hasError: false })
  expect(names()).toHaveLength(20)
  expect(raised).toEqual([new Error('No room left')])
})

test('whoever loses the heart leaves, and nobody after them is missed', async () => {
  await loaded({ type: 'load', sortType: 'nameAZ' })
  const [first, second] = controller.state.advisors
  marketplace.control.disturb('POST /api/Listing/*', { answer: 500, times: 1 })
  const firstNames = new Set<string>()
  const stop = controller.listen(() => firstNames.add(names()[0]!))
  controller.add({ type: 'toggleFavorite', listingId: first!.id })
  // The heart that was refused comes back.
  await expect.poll(() => [firstNames.size, names()[0]]).toEqual([2, first!.name])
  stop()

  controller.add({ type: 'toggleFavorite', listingId: first!.id })
  await expect.poll(() => names()).toHaveLength(19)
  // On a profile above the list.
  await favorites.toggleFavoriteListing(second!.id, false)
  await expect.poll(() => names()).toHaveLength(18)
  await loaded({ type: 'loadMore' })
  expect(names()).toHaveLength(21)
})

test('whoever has lost the heart stays away, also while the marketplace still has to hear of it', async () => {
  await loaded({ type: 'load', sortType: 'nameAZ' })
  const [first] = controller.state.advisors
  marketplace.control.disturb('POST /api/Listing/*', { delay: 5000 })
  controller.add({ type: 'toggleFavorite', listingId: first!.id })
  await expect.poll(() => names()).toHaveLength(19)
  await loaded({ type: 'loadMore' })
  expect(names()).toHaveLength(22)
  expect(names()).not.toContain(first!.name)
})

test('whoever gets the heart elsewhere comes in, and others follow when all have left', async () => {
  await loaded({ type: 'load', sortType: 'nameAZ' })
  const [first, ...others] = controller.state.advisors
  await favorites.toggleFavoriteListing(first!.id, false)
  await expect.poll(names).not.toContain(first!.name)
  await favorites.toggleFavoriteListing(first!.id, true)
  await expect.poll(names).toContain(first!.name)
  for (const { id } of [first!, ...others]) await favorites.toggleFavoriteListing(id, false)
  await expect.poll(names).toHaveLength(3)
})

test('a page that fails takes nothing away, a list that fails says so', async () => {
  await loaded({ type: 'load' })
  marketplace.control.disturb('GET /api/v2/users/*/favorite-listings', { answer: 500 })
  await loaded({ type: 'loadMore' })
  expect(controller.state).toMatchObject({ hasFetchingMoreFailed: true, hasError: false })
  expect(names()).toHaveLength(20)
  await loaded({ type: 'load' })
  expect(controller.state).toMatchObject({ hasError: true, advisors: [] })
})

test('a visitor has none, and nothing is asked for', async () => {
  await marketplace.store.remove('user')
  marketplace.control.isOffline = true
  await loaded({ type: 'load' })
  expect(controller.state).toMatchObject({ isLoading: false, hasError: false, advisors: [] })
})
