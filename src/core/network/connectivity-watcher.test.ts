import { beforeEach, expect, test } from 'vitest'
import { ConnectivityWatcher, type NetworkState } from './connectivity-watcher.ts'
import { TestMarketplace } from './test-marketplace.ts'

let market: TestMarketplace
let states: NetworkState[]
let news: NetworkState[]

beforeEach(() => {
  market = new TestMarketplace()
  states = []
  news = []
  market.connectivity.listen((state) => states.push(state))
  market.connectivity.listenForNews((state) => news.push(state))
})

test('a network that is there from the start is no news, another one is', async () => {
  expect(market.connectivity.state).toBe('LOADING')
  await market.connectivity.start()
  expect([states, news]).toEqual([['CONNECTED'], []])
  market.phone.connectivity.happen('mobile')
  await market.clock.advance(0)
  expect([states, news]).toEqual([['CONNECTED'], ['CONNECTED']])
  market.phone.connectivity.happen('mobile')
  await market.clock.advance(0)
  expect(news).toHaveLength(1)
})

test('while nothing answers it looks again after 2, 4, 8, 16 and then every 30 seconds', async () => {
  market.control.isOffline = true
  await market.connectivity.start()
  expect([states, news]).toEqual([['DISCONNECTED'], ['DISCONNECTED']])
  await market.clock.advance(2_000 + 4_000 + 8_000 + 16_000 + 30_000)
  expect(news).toHaveLength(1)

  market.control.isOffline = false
  await market.clock.advance(29_999)
  expect(market.connectivity.isConnected).toBe(false)
  await market.clock.advance(1)
  expect([states, news]).toEqual(Array(2).fill(['DISCONNECTED', 'CONNECTED']))
})

test('it looks at once when the app is resumed, and when the phone finds a network', async () => {
  market.phone.connectivity.happen('none')
  await market.connectivity.start()
  expect(states).toEqual(['DISCONNECTED'])
  market.phone.connectivity.happen('wifi')
  await market.clock.advance(0)
  expect(states).toEqual(['DISCONNECTED', 'CONNECTED'])

  market.control.isOffline = true
  market.phone.connectivity.happen('mobile')
  await market.clock.advance(0)
  market.control.isOffline = false
  market.phone.lifeCycle.happen('resumed')
  await market.clock.advance(0)
  expect(states).toEqual(['DISCONNECTED', 'CONNECTED', 'DISCONNECTED', 'CONNECTED'])
})

test('a call without an answer makes it look', async () => {
  await market.connectivity.start()
  market.control.isOffline = true
  await market.api.get('countries').catch(() => {})
  await market.clock.advance(0)
  expect(states).toEqual(['CONNECTED', 'DISCONNECTED'])
})

test('a look without an answer ends after 20 seconds, unless a reply proves the connection before', async () => {
  market.control.disturb('GET /api/', { answer: 'silence' })
  void market.connectivity.start()
  await market.clock.advance(19_999)
  expect(states).toEqual([])
  await market.clock.advance(1)
  expect(states).toEqual(['DISCONNECTED'])

  await market.clock.advance(2_000)
  await market.api.get('countries')
  expect(states).toEqual(['DISCONNECTED', 'CONNECTED'])
  await market.clock.advance(60_000)
  expect(states).toHaveLength(2)
})

test('looks that nobody answers hold no connections: a browser has six', async () => {
  const held: AbortSignal[] = []
  const fetch: typeof globalThis.fetch = (_, call) => new Promise(() => held.push(call!.signal!))
  const { phone, clock } = market
  const logger = { info: () => {}, error: () => {} }
  void new ConnectivityWatcher({ address: 'http://localhost/api/', phone, clock, logger, fetch }).start()
  await clock.advance(20_000 + 2_000 + 20_000)
  expect(held.map(({ aborted }) => aborted)).toEqual([true, true, true, true])
})
