import { beforeEach, expect, test } from 'vitest'
import { marketingCampaigns } from '#data/configuration.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'
import { BestMatchAnswer } from '#data/models/questionnaire.ts'
import { availabilityChannelManager } from '#features/advisors/index.ts'
import { bestMatchRepository } from '../best-match/best-match-repository.ts'
import { registerResults } from './register.ts'
import { type ResultsController, resultsController } from './results-controller.ts'

let market: ReturnType<typeof customerMarketplace>

beforeEach(() => {
  market = customerMarketplace()
  const { services } = market
  services.lazySingleton(marketingCampaigns, () => ({}) as never)
  services.load(registerResults)
  const watcher = { watchListingsAvailability() {}, stop() {}, close() {} }
  services.load(() =>
    services.lazySingleton(availabilityChannelManager, () => ({ createWatcher: () => watcher }) as never),
  )
})

async function open(token?: string) {
  const repository = market.services.get(bestMatchRepository)
  const { setId, data } = await repository.fetchBestMatchQuestions()
  const [topics, ...others] = data
  const answer = new BestMatchAnswer({ bestMatchQuestion: topics!, answer: '101' })
  const answered = [topics!.with({ answers: [answer] }), ...others]
  token ??= await repository.submitBestMatchResponses(answered, setId)
  const results = market.services.get(resultsController, { token, title: 'Love' })
  results.add({ type: 'opened' })
  await loaded(results)
  return results
}
const loaded = (results: ResultsController) => expect.poll(() => results.state.isLoading, { interval: 1 }).toBe(false)
const names = ({ state }: ResultsController) => state.advisors.map(({ name }) => name)

test('two refreshes bring others, and the way back from a conversation the same', async () => {
  const results = await open()
  const first = names(results)
  expect(first).toHaveLength(3)
  await results.handled({ type: 'carouselPageChanged', index: 1, leavesVideo: true })
  await results.handled({ type: 'catchUp' })
  expect(names(results)).toEqual(first)
  expect(results.state.selectedCarouselIndex).toBe(1)

  await results.handled({ type: 'refreshed' })
  const second = names(results)
  expect(second.some((name) => first.includes(name))).toBe(false)
  expect(results.state.selectedCarouselIndex).toBe(0)
  await results.handled({ type: 'refreshed' })
  const third = names(results)
  await results.handled({ type: 'refreshed' })
  expect(names(results)).toEqual(third)

  await results.handled({ type: 'conversationTypeChanged', filteredBy: 'chat' })
  expect(results.state).toMatchObject({ page: 0, filterParams: { filteredBy: 'chat' } })
  expect(names(results)).toEqual(first)
})

test('who comes back finds the same advisors, whoever is free by now, and who tries again the same tab', async () => {
  const results = await open()
  const [first, ...others] = results.state.advisors
  const data = [others[1]!.with({ title: 'New title' }).toJson()]
  market.control.disturb('GET /api/v2/best-match/listings', { answer: 200, body: { data, total_count: 9 }, times: 1 })
  await results.handled({ type: 'catchUp' })
  expect(results.state.advisors).toEqual([first, others[0], others[1]!.with({ title: 'New title' })])

  market.control.disturb('GET /api/v2/best-match/listings', { answer: 500, times: 1 })
  await results.handled({ type: 'conversationTypeChanged', filteredBy: 'chat' })
  expect(results.state.hasFailed).toBe(true)
  await results.handled({ type: 'retried' })
  expect(results.state).toMatchObject({ hasFailed: false, filterParams: { filteredBy: 'chat' } })
})

test('matches that can’t be loaded are no bad matches', async () => {
  const lost = await open('unknown')
  expect(lost.state).toMatchObject({ hasFailed: true, advisors: [] })
  const results = await open()
  market.control.disturb('GET /api/v2/best-match/listings', { answer: 500 })
  await results.handled({ type: 'catchUp' })
  expect(results.state).toMatchObject({ hasFailed: false })
  expect(names(results)).toHaveLength(3)

  await results.handled({ type: 'conversationTypeChanged', filteredBy: 'call' })
  expect(results.state.hasFailed).toBe(true)
  market.control.calm()
  await results.handled({ type: 'catchUp' })
  expect(results.state.hasFailed).toBe(false)
  expect(names(results)).toHaveLength(3)
})
