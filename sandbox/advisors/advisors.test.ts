import PubNub from 'pubnub'
import { expect, test, vi } from 'vitest'
import { Caller, origin } from '../test-caller.ts'

interface Card {
  id: number
  name: string
  title: string | null
  isFavorite: boolean
  isChatEnabled: boolean
  pricePerMinute: number | null
  advisor: { id: number; optedIntoOffers: boolean }
  availability: Record<'call' | 'chat', { status: string; action: string | null }>
}

/** Nobody comes or goes while a test looks. */
function quietMarket() {
  const caller = new Caller()
  caller.sandbox.control.choose('Advisors', 'everybody', 'come and go', 'no')
  const list = async (query: string): Promise<{ data: Card[]; total_count: number }> =>
    (await caller.call(`GET /api/v2/listings?categoryId=195&${query}`)).body
  return { caller, list }
}

const isOpen = ({ call, chat }: Card['availability']) => call.status === 'available' || chat.status === 'available'

test.each<[search: string, count: string, isRight: (card: Card) => boolean]>([
  ['', 'listingType=Both', () => true],
  [
    'listingtype=2&callAvailability=2&chatAvailability=2',
    'listingType=Both&availabilities=0&availabilities=3',
    (card) => isOpen(card.availability),
  ],
  [
    'listingtype=0&callAvailability=2',
    'listingType=Call&availabilities=0',
    ({ availability }) => availability.call.status === 'available',
  ],
  [
    'listingtype=1&chatAvailability=2',
    'listingType=Chat&availabilities=3',
    ({ availability }) => availability.chat.status === 'available',
  ],
  [
    'listingtype=1&chatAvailability=0',
    'listingType=Chat&availabilities=3&availabilities=5',
    ({ isChatEnabled }) => isChatEnabled,
  ],
  [
    'minPrice=3&maxPrice=6',
    'priceMin=3&priceMax=6',
    ({ pricePerMinute }) => pricePerMinute! >= 3 && pricePerMinute! <= 6,
  ],
  ['maxPrice=3&optedIntoOffer=true', 'priceMax=3&dealsOnly=true', ({ advisor }) => advisor.optedIntoOffers],
  ['skills=12,%2010&specialties=11&tools=1', 'skills=12&skills=10&specialties=11&tools=1', () => true],
])('a list holds what its count promises: %s', async (search, count, isRight) => {
  const { caller, list } = quietMarket()
  const { data, total_count } = await list(`limit=500&topRated=true&${search}`)
  const counted = await caller.call(
    `GET /api/listings/count?type=cat&index=0&size=500&term=195&categories=195&${count}`,
  )
  expect(counted.body).toEqual({ count: total_count })
  expect(data.length).toBe(total_count)
  expect(data.length).toBeGreaterThan(0)
  expect(data.every(isRight)).toBe(true)
})

test('the shop window is full, the same at every start, and its pages bring everybody once', async () => {
  const { list } = quietMarket()
  const pages = []
  for (let page = 1; page <= 15; page++) pages.push(...(await list(`pageNumber=${page}&limit=20&sortType=2`)).data)
  const { data, total_count } = await list('limit=500')
  expect(total_count).toBeGreaterThanOrEqual(200)
  expect(new Set(pages.map(({ id }) => id)).size).toBe(total_count)
  expect(new Set(data.map(({ name }) => name)).size).toBe(total_count)

  const newcomers = await list('optedIntoOffer=true&callAvailability=2&chatAvailability=2')
  expect(newcomers.total_count).toBeGreaterThanOrEqual(45)
  expect((await quietMarket().list('limit=500')).data).toEqual(data)
})

test('a search finds advisors by what was suggested', async () => {
  const { caller, list } = quietMarket()
  const { suggestions, advisors } = (await caller.call('GET /api/search-suggestions?domainId=1&count=5&query=ca')).body
  for (const { suggestion } of suggestions)
    expect((await list(`keyword=${encodeURIComponent(suggestion)}`)).total_count).toBeGreaterThan(0)
  expect((await caller.call(`GET /api/v2/listings/${advisors[0].listingId}`)).body.data.advisor.name).toBe(
    advisors[0].advisorName,
  )
})

test('a heart belongs to the customer who gave it', async () => {
  const { caller, list } = quietMarket()
  const [, , { id }] = (await list('')).data as [Card, Card, Card]
  expect(await caller.call(`POST /api/Listing/${id}/favorite`, { state: true })).toMatchObject({ status: 401 })

  const { identifier, user } = caller.sandbox.control.signIn('olivia@example.com')
  caller.identifier = identifier
  const favorites = async () =>
    (await caller.call(`GET /api/v2/users/${user.id}/favorite-listings?pageNumber=1&limit=20&sortType=4`)).body.data
  expect(await favorites()).toEqual([])
  await caller.call(`POST /api/Listing/${id}/favorite`, { state: true })
  expect(await favorites()).toMatchObject([{ id, isFavorite: true }])
  expect((await caller.call(`GET /api/v2/listings/${id}`)).body.data.isFavorite).toBe(true)

  caller.identifier = caller.sandbox.control.signIn('gwen@example.com').identifier
  expect((await list('')).data[2]).toMatchObject({ id, isFavorite: false })
  expect(await caller.call(`GET /api/v2/users/${user.id}/favorite-listings`)).toMatchObject({ status: 403 })
})

test('whoever follows an advisor hears at once when the state changes', async () => {
  const { caller, list } = quietMarket()
  const { name, advisor } = (await list('callAvailability=2&chatAvailability=2')).data[0]!
  const { channelNames, ...keys } = (await caller.call('POST /api/availability-channels', [`${advisor.id}`])).body
    .availabilityChannels

  vi.stubGlobal('fetch', (input: RequestInfo, init: RequestInit) => caller.sandbox.fetch(new Request(input, init)))
  const client = new PubNub({
    ...keys,
    userId: 'customer',
    origin: `${new URL(origin).host}/sandbox/realtime`,
    ssl: false,
  })
  const heard = new Promise((message) => client.addListener({ message }))
  client.subscribe({ channels: channelNames })
  await new Promise((connected) => client.addListener({ status: connected }))

  caller.sandbox.control.choose('Advisors', name, 'state', 'busy')
  const busy = { status: 'busy', action: 'arrange' }
  expect(await heard).toMatchObject({ message: { AdvisorId: advisor.id, Availability: { call: busy, chat: busy } } })
  client.stop()
})
