import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { handled } from '#core/controller/test-handled.ts'
import { Filters, Topic, Topics } from '#data/models/app-config.ts'
import { FilterParams, PriceRange } from '#data/models/listing-filters.ts'
import { type StoredFilters, storedFilters } from '../listings/stored-filters.ts'
import type { TestChannels } from '../live/test-channels.ts'
import { advisorsMarketplace } from '../test-advisors.ts'
import { type AdvisorListArgs, findTopic, readAdvisorListArgs } from './advisor-list-args.ts'
import { type AdvisorListController, advisorListController } from './advisor-list-controller.ts'
import type { AdvisorListEvent } from './advisor-list-state.ts'
import { buildFilterChips } from './filter-chips.ts'
import { registerAdvisorList } from './register.ts'

const topic = (id: number, name: string, filters?: Filters) =>
  new Topic({ id, name, title: name, description: `About ${name}`, filters })
const angels = topic(2, 'Angel Readings', new Filters({ categoryId: 195, skillId: 2 }))
const topics = new Topics({ mainTopics: [topic(195, 'Psychic Readings')], moreTopics: [angels] })

let marketplace: ReturnType<typeof advisorsMarketplace>
let filters: StoredFilters
let channels: TestChannels

beforeEach(async () => {
  marketplace = advisorsMarketplace()
  marketplace.services.load(registerAdvisorList)
  filters = marketplace.services.get(storedFilters)
  channels = marketplace.channels
  await marketplace.signIn()
  await filters.storeFilterParams(new FilterParams({ status: 'any' }))
})

async function openList(list: Partial<AdvisorListArgs> = {}) {
  const controller = marketplace.services.get(advisorListController, {
    topicId: 195,
    title: 'Psychic Readings',
    ...list,
  })
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.loading).toBe(false)
  return controller
}

const reported = () => marketplace.events.map(([name]) => name)
const rowsOf = ({ state }: AdvisorListController) => state.listAdvisors.map(({ id }) => id)
const more = (controller: AdvisorListController) =>
  handled(controller, { type: 'loadMore' }, ({ paginationLoading }) => paginationLoading)
const loaded = (controller: AdvisorListController, event: AdvisorListEvent) =>
  handled(controller, event, ({ loading }) => loading)
/** Sees whole new rows arrive, whether anybody waits for them or not. */
const reload = async (controller: AdvisorListController, cause = () => controller.add({ type: 'reload' })) => {
  const [before] = controller.state.listAdvisors
  cause()
  await expect.poll(() => controller.state.listAdvisors[0]).not.toBe(before)
}

test('pages follow each other, also after the list was loaded anew', async () => {
  const controller = await openList()
  expect(controller.state).toMatchObject({ title: 'Psychic Readings', description: expect.stringMatching(/^\w/) })
  expect(rowsOf(controller)).toHaveLength(20)
  await more(controller)
  await reload(controller)
  expect(rowsOf(controller)).toHaveLength(40)
  await more(controller)
  expect(new Set(rowsOf(controller)).size).toBe(60)
  expect(channels.followed).toEqual(controller.state.listAdvisors)
  expect(controller.state).toMatchObject({ showMoreAdvisorButton: true, paginationLoading: false, currentPage: 3 })
})

test('the count of the marketplace stays, however many pages are loaded', async () => {
  marketplace.control.disturb('GET /api/listings/count', { answer: 200, body: { count: 77 } })
  const controller = await openList()
  await expect.poll(() => controller.state.advisorsCount).toBe(77)
  await more(controller)
  expect(controller.state.advisorsCount).toBe(77)
})

test('a filter that leaves few advisors, or none, can be widened again', async () => {
  const controller = await openList()
  const all = controller.state.advisorsCount
  for (const max of [0.01, 2]) {
    const priceRange = new PriceRange({ type: 'custom', max })
    await filters.storeFilterParams(new FilterParams({ status: 'any', priceRange }))
    await loaded(controller, { type: 'reload' })
    expect(controller.state.showMoreAdvisorButton).toBe(false)
    expect(rowsOf(controller).length).toBe(controller.state.advisorsCount)
  }
  const chip = buildFilterChips(controller.state.filterParams!).find(({ label }) => label === 'Max Of $2.00')!
  await loaded(controller, { type: 'removeChip', chip })
  expect(controller.state).toMatchObject({ advisorsCount: all, showMoreAdvisorButton: true })
  expect(rowsOf(controller)).toHaveLength(20)
})

test('a search stays a search when time passes and when the app comes back', async () => {
  const everybody = await openList()
  everybody.close()
  const controller = await openList({ keyword: 'tarot' })
  const found = rowsOf(controller)
  expect(found).not.toEqual(rowsOf(everybody))
  await reload(controller, () => void marketplace.clock.advance(180_000))
  expect(rowsOf(controller)).toEqual(found)

  controller.add({ type: 'screenHidden' })
  await expect.poll(() => channels.followed).toEqual([])
  const rows = controller.state.listAdvisors
  await marketplace.clock.advance(400_000)
  expect(controller.state.listAdvisors).toBe(rows)
  await reload(controller, () => controller.add({ type: 'screenShown' }))
  expect(rowsOf(controller)).toEqual(found)
})

test('a campaign keeps its advisors and its prices page after page', async () => {
  const controller = await openList({ hasDiscounts: true, title: 'Advisors with 20% Off' })
  expect(controller.state).toMatchObject({ title: 'Advisors with 20% Off', discounts: { discount: 20 } })
  const [first] = rowsOf(controller)
  await more(controller)
  await more(controller)
  expect(rowsOf(controller)).toHaveLength(48)
  expect(rowsOf(controller)[0]).toBe(first)
  expect(controller.state.showMoreAdvisorButton).toBe(false)

  // It is for those who have paid for a reading before.
  await marketplace.signIn('olivia@example.com')
  expect((await openList({ hasDiscounts: true })).state.discounts).toBeNull()
})

test('a visitor who signs in on the way finds the offers and the advisors that count for a customer', async () => {
  await marketplace.beVisitor()
  const controller = await openList()
  expect(controller.state).toMatchObject({ isLogged: false, offerTitle: '3 free minutes' })
  expect(controller.state.filterParams?.dealsOnly).toBe(true)

  await marketplace.signIn()
  await reload(controller)
  expect(controller.state).toMatchObject({ isLogged: true, offerTitle: 'Add $20, get $5 more' })
  expect(controller.state.filterParams?.dealsOnly).toBe(false)
})

test('who comes for the offers sees those who take part in them, until they turn that off', async () => {
  const controller = await openList({ dealsOnly: true })
  expect(controller.state.filterParams?.dealsOnly).toBe(true)
  expect(controller.state.listAdvisors.every(({ advisor }) => advisor?.optedIntoOffers)).toBe(true)
  await filters.storeFilterParams(new FilterParams())
  await reload(controller)
  expect(controller.state.filterParams?.dealsOnly).toBeFalsy()
})

test('it loads once for them, whoever tells that they are back', async () => {
  await marketplace.beVisitor()
  const controller = await openList()
  controller.add({ type: 'sightChanged', isInSight: false })
  await marketplace.signIn()
  marketplace.events.length = 0
  await reload(controller, () => {
    controller.add({ type: 'reload' })
    controller.add({ type: 'sightChanged', isInSight: true })
  })
  await settled()
  expect(controller.state.isLogged).toBe(true)
  expect(reported()).toEqual(['Advisor List Viewed', 'Advisor List Viewed'])
})

test('a list that was opened without a network is there at the next try', async () => {
  marketplace.control.isOffline = true
  const controller = await openList()
  expect(controller.state).toMatchObject({ hasFailed: true, listAdvisors: [] })
  marketplace.control.isOffline = false
  await reload(controller)
  expect(controller.state).toMatchObject({ hasFailed: false, loading: false })
})

test('a covered list waits with its refresh until it is seen again', async () => {
  const controller = await openList()
  const rows = controller.state.listAdvisors
  controller.add({ type: 'sightChanged', isInSight: false })
  await marketplace.clock.advance(180_000)
  expect(controller.state.listAdvisors).toBe(rows)
  await reload(controller, () => controller.add({ type: 'sightChanged', isInSight: true }))
})

test('what fails is no empty list, and takes nothing away', async () => {
  const { control } = marketplace
  control.disturb('GET /api/v2/listings', { answer: 500, times: 1 })
  const controller = await openList()
  expect(controller.state).toMatchObject({ hasFailed: true, loading: false })
  expect(controller.state.onError?.take()?.code).toBe(500)
  await reload(controller)
  expect(controller.state).toMatchObject({ hasFailed: false, loading: false })

  const rows = controller.state.listAdvisors
  control.disturb('GET /api/v2/listings', { answer: 500 })
  await more(controller)
  await marketplace.clock.advance(180_000)
  expect(controller.state).toMatchObject({ hasPaginationFailed: true, hasFailed: false })
  expect(controller.state.onError?.take()).toBeUndefined()
  expect(controller.state.listAdvisors).toBe(rows)
  control.calm()
  await more(controller)
  expect(new Set(rowsOf(controller)).size).toBe(40)
})

test('the newest filter decides, however late an older reply comes', async () => {
  const controller = await openList()
  marketplace.control.disturb('GET /api/v2/listings', { delay: 5000, times: 1 })
  controller.add({ type: 'loadMore' })
  await expect.poll(() => controller.state.paginationLoading).toBe(true)
  await filters.storeFilterParams(new FilterParams({ status: 'any', filteredBy: 'chat' }))
  await reload(controller)
  const rows = controller.state.listAdvisors
  expect(rows).toHaveLength(40)
  await marketplace.clock.advance(5000)
  expect(controller.state.listAdvisors).toBe(rows)
  expect(controller.state.paginationLoading).toBe(false)
})

test('a heart goes back when it is refused', async () => {
  const controller = await openList()
  const { id } = controller.state.listAdvisors.find(({ isFavorite }) => !isFavorite)!
  const hearts: boolean[] = []
  controller.listen(({ listAdvisors }) => {
    const { isFavorite } = listAdvisors.find((listing) => listing.id === id)!
    if (hearts.at(-1) !== isFavorite) hearts.push(isFavorite)
  })
  controller.add({ type: 'toggleFavorite', listingId: id })
  await expect.poll(reported).toContain('Advisor Favorited')
  marketplace.control.disturb('POST /api/Listing/*', { answer: 500 })
  controller.add({ type: 'toggleFavorite', listingId: id })
  await expect.poll(() => hearts).toEqual([true, false, true])
})

test.each([
  { query: '', extra: {}, title: 'Psychic Readings', categoryId: 195 },
  { query: 'advisorListScreenTopicIdKey=2', title: 'Angel Readings', categoryId: 195, filters: { skillId: 2 } },
  { query: 'advisorListScreenTopicIdKey=196', title: 'Astrology Readings', categoryId: 196 },
  { query: 'advisorListScreenTopicIdKey=12&isDeepLink=true', title: 'Advisors', categoryId: 12 },
  { query: 'isDeepLink=true', extra: { advisorListScreenTopicIdKey: 2 }, title: 'Psychic Readings', categoryId: 195 },
  {
    extra: { advisorListScreenTopicIdKey: 195, advisorListScreenTopicFiltersKey: new Filters({ toolId: 5 }) },
    ...{ title: 'Cartomancy', categoryId: 195, filters: { toolId: 5 } },
  },
])('$query opens $title', ({ query, extra, ...topic }) => {
  expect(findTopic(topics, readAdvisorListArgs(new URLSearchParams(query), extra))).toMatchObject(topic)
})
