import { beforeEach, expect, test, vi } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { SearchSuggestionsResponse, SuggestionsResult } from '#data/models/search.ts'
import { type Listings, listings as listingsToken } from '../listings/listings.ts'
import { advisorsMarketplace } from '../test-advisors.ts'
import { registerSearch } from './register.ts'
import { type SearchAndSuggestionsController, searchController } from './search-controller.ts'

let marketplace: ReturnType<typeof advisorsMarketplace>
let listings: Listings
let controller: SearchAndSuggestionsController

beforeEach(() => {
  marketplace = advisorsMarketplace()
  marketplace.services.load(registerSearch)
  listings = marketplace.services.get(listingsToken)
  controller = marketplace.services.get(searchController)
})

const suggestions = () => controller.state.suggestions.map(({ suggestion }) => suggestion)

async function type(text: string, pause = 1000) {
  controller.add({ type: 'typed', text })
  await marketplace.clock.advance(pause)
}

test('what is typed is looked up once it rests, from three letters on', async () => {
  await type('t', 200)
  await type('ta')
  expect(controller.state.isLoading).toBe(false)
  await type('tar', 999)
  expect(controller.state.isLoading).toBe(false)
  await marketplace.clock.advance(1)
  await expect.poll(suggestions).toContain('Tarot')
  expect(controller.state).toMatchObject({ keyword: 'tar', isLoading: false })
  await type('ta')
  expect(suggestions()).toContain('Tarot')
})

test('only what the customer did last changes the screen', async () => {
  const late: (() => void)[] = []
  const answerLate = () =>
    vi.spyOn(listings, 'getSearchSuggestions').mockImplementationOnce(() => {
      const reply = new SearchSuggestionsResponse({ suggestions: [new SuggestionsResult({ suggestion: 'Late' })] })
      return new Promise((resolve) => late.push(() => resolve(reply)))
    })
  const arrive = () => {
    for (const answer of late.splice(0)) answer()
    return settled()
  }
  answerLate()
  await type('tarot')
  await type('love')
  await expect.poll(suggestions).toContain('Love & Relationships')
  await arrive()
  expect(suggestions()).not.toContain('Late')

  answerLate()
  await type('tarot')
  await type('')
  await arrive()
  expect(controller.state).toMatchObject({ keyword: '', isLoading: false, suggestions: [] })
})

test('a failed search says so, and can be tried again', async () => {
  marketplace.control.disturb('GET /api/search-suggestions', { answer: 500, times: 1 })
  await type('tarot')
  await expect.poll(() => controller.state.hasFailed).toBe(true)
  controller.add({ type: 'searched', text: controller.state.keyword })
  await expect.poll(suggestions).toContain('Tarot')
  expect(controller.state.hasFailed).toBe(false)
})

test('an advisor who was found is opened, and one who cannot be loaded leaves the results', async () => {
  await type('tara')
  await expect.poll(() => controller.state.advisors.length).toBeGreaterThan(0)
  const [{ listingId, advisorName }] = controller.state.advisors as [(typeof controller.state.advisors)[number]]

  marketplace.control.disturb('GET /api/v2/listings/*', { answer: 500, times: 1 })
  controller.add({ type: 'advisorTapped', listingId })
  await expect.poll(() => controller.state.advisorError?.take()).toMatchObject({ code: 500 })
  expect(controller.state).toMatchObject({ isLoading: false, advisors: [{ listingId }] })

  controller.add({ type: 'advisorTapped', listingId })
  await expect.poll(() => controller.state.navigateToADP?.take()?.advisor?.name).toBe(advisorName)
  expect(marketplace.events).toEqual([['Search Result Clicked', { search_type: 'Top Results' }]])
})

test.each([
  ['searches for the text after all', { type: 'submitted', text: 'tara' }, 'tara'],
  ['makes it shorter', { type: 'searched', text: 'ta' }, undefined],
] as const)('whoever %s is not led away from the advisors by one who was tapped before', async (_, event, opened) => {
  await type('tara')
  await expect.poll(() => controller.state.advisors.length).toBeGreaterThan(0)
  const { listingId } = controller.state.advisors[0]!
  marketplace.control.disturb('GET /api/v2/listings/*', { delay: 3000, times: 1 })
  controller.add({ type: 'advisorTapped', listingId })
  await expect.poll(() => controller.state.isLoading).toBe(true)
  controller.add(event)
  await expect.poll(() => controller.state.navigateSuggestion?.take()).toBe(opened)
  await marketplace.clock.advance(3000)
  await settled()
  expect(controller.state).toMatchObject({ isLoading: false, navigateToADP: null, advisors: [{ listingId }] })
})
