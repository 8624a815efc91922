import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { Filters } from '#data/models/app-config.ts'
import { FilterParams } from '#data/models/listing-filters.ts'
import { type Listings, listings as listingsToken } from '../listings/listings.ts'
import { type StoredFilters, storedFilters } from '../listings/stored-filters.ts'
import { advisorsMarketplace } from '../test-advisors.ts'
import { type FilterSortController, type FilterSortEvent, filterSortController } from './filter-sort-controller.ts'
import { registerFilters } from './register.ts'

let marketplace: ReturnType<typeof advisorsMarketplace>
let listings: Listings
let filters: StoredFilters

beforeEach(() => {
  marketplace = advisorsMarketplace()
  marketplace.services.load(registerFilters)
  listings = marketplace.services.get(listingsToken)
  filters = marketplace.services.get(storedFilters)
})

async function open(topic: Filters | null = null) {
  const controller = marketplace.services.get(filterSortController, 195, topic)
  controller.add({ type: 'opened' })
  await expect.poll(() => controller.state.status).not.toBe('loading')
  if (controller.state.status === 'ready') await counted(controller)
  return controller
}

async function counted(controller: FilterSortController) {
  await expect.poll(() => controller.state.isCounting).toBe(true)
  await marketplace.clock.advance(500)
  await expect.poll(() => controller.state.isCounting).toBe(false)
}

async function choose(controller: FilterSortController, ...chosen: FilterSortEvent[]) {
  for (const event of chosen) controller.add(event)
  await counted(controller)
}

test('the filter that was chosen is counted, stored and there again', async () => {
  const controller = await open()
  expect(controller.state.filter).toMatchObject({ sortedBy: { defaultSort: true }, status: 'available' })
  await choose(
    controller,
    { type: 'statusChosen', status: 'any' },
    { type: 'toolToggled', tool: 'reiki' },
    { type: 'toolToggled', tool: 'tarot' },
    { type: 'priceTyped', bound: 'min', text: '12' },
    { type: 'priceTyped', bound: 'max', text: '$5' },
  )
  const { filter, advisorsCount } = controller.state
  expect(filter.priceRange).toMatchObject({ type: 'custom', min: 5, max: 12 })
  const list = await listings.searchListings({ categoryId: 195, pageNumber: 1, limit: 1, filter })
  expect(advisorsCount).toBe(list.totalCount)

  controller.add({ type: 'applied' })
  await expect.poll(() => controller.state.navigateBack?.take()).toBe(true)
  expect(await filters.loadFilterParams()).toEqual(filter)
  expect((await open()).state).toMatchObject({ filter, range: { min: '5', max: '12' } })
  expect(marketplace.events.find(([name]) => name === 'Listing Filters Applied')?.[1]).toEqual({
    ...{ sort_label: 'Featured', filter_conversation: 'all', filter_availability: 'all', status: 'all', offers: null },
    ...{ filter_price_type: 'radio', filter_price_label: 'range', filter_price_min: '12', filter_price_max: '$5' },
    ...{ filter_skills: [], filter_specialties: [], filter_tools: ['tarot', 'reiki'] },
  })
})

test('what is chosen counts until it is chosen again', async () => {
  const controller = await open()
  const sortedBy = controller.state.sorts.at(-1)!
  const choices: FilterSortEvent[] = [
    { type: 'sortChosen', sort: sortedBy },
    { type: 'skillToggled', skill: 'empath' },
    { type: 'specialtyToggled', specialty: 'grief' },
    { type: 'offersToggled' },
  ]
  await choose(controller, ...choices)
  const [skillsSet, specialtiesSet] = [new Set(['empath']), new Set(['grief'])]
  expect(controller.state.filter).toMatchObject({ sortedBy, skillsSet, specialtiesSet, dealsOnly: true })
  await choose(controller, ...choices)
  const none = new Set()
  expect(controller.state.filter).toMatchObject({ sortedBy, skillsSet: none, specialtiesSet: none, dealsOnly: false })
})

test('what a topic stands for counts, but is not stored as a wish of the customer', async () => {
  const everybody = await open()
  await choose(everybody, { type: 'statusChosen', status: 'any' })
  const angels = await open(new Filters({ skillId: 2 }))
  await choose(angels, { type: 'statusChosen', status: 'any' })
  expect(angels.state.advisorsCount).toBeGreaterThan(0)
  expect(angels.state.advisorsCount).toBeLessThan(everybody.state.advisorsCount!)
  expect(angels.state.filter.skillsSet.size).toBe(0)
})

test('only the newest choice is counted, and a failed count is no zero', async () => {
  const controller = await open()
  let answerLate = (_: number) => {}
  vi.spyOn(listings, 'countListings').mockImplementationOnce(() => new Promise((resolve) => (answerLate = resolve)))
  controller.add({ type: 'conversationChosen', conversation: 'chat' })
  await marketplace.clock.advance(500)
  marketplace.control.disturb('GET /api/listings/count', { answer: 500 })
  controller.add({ type: 'conversationChosen', conversation: 'call' })
  await marketplace.clock.advance(500)
  await expect.poll(() => controller.state.isCounting).toBe(false)
  answerLate(7)
  await settled()
  expect(controller.state).toMatchObject({ advisorsCount: null, isCounting: false })
})

test.each([
  { who: 'a visitor', email: null, range: { min: '0', max: '15' } },
  { who: 'a customer of old', email: 'customer@example.com', range: { min: '', max: '' } },
])('another price empties the range of $who, and clearing leaves what was typed', async ({ email, range }) => {
  if (email) await marketplace.signIn(email)
  await filters.storeFilterParams(new FilterParams({ dealsOnly: true }))
  const controller = await open()
  await choose(controller, { type: 'priceTyped', bound: 'min', text: '7' }, { type: 'cleared' })
  expect(controller.state).toMatchObject({
    range: { min: '7' },
    filter: { priceRange: { type: 'any' }, dealsOnly: true },
  })
  await choose(controller, { type: 'priceChosen', price: 'rangeB' })
  expect(controller.state).toMatchObject({ range, filter: { priceRange: { type: 'rangeB', min: 3, max: 6 } } })

  controller.add({ type: 'priceChosen', price: 'custom' })
  await settled()
  expect(controller.state).toMatchObject({ range, advisorsCount: null, isCounting: false })
  expect(controller.state.filter.priceRange).toMatchObject({ type: 'custom', min: null })
})

test('who has come for the offers of advisors finds the way to all others', async () => {
  await marketplace.signIn('customer@example.com')
  expect((await open()).state.canChooseOffers).toBe(false)
  await filters.storeFilterParams(new FilterParams({ dealsOnly: true }))
  const controller = await open()
  await choose(controller, { type: 'offersToggled' })
  expect(controller.state).toMatchObject({ canChooseOffers: true, filter: { dealsOnly: false } })
})

test('a sheet that could not be loaded can be tried again', async () => {
  marketplace.control.disturb('GET /api/listing-sorts', { answer: 500, times: 1 })
  const controller = await open()
  expect(controller.state.status).toBe('failed')
  controller.add({ type: 'load' })
  await expect.poll(() => controller.state.status).toBe('ready')
})
