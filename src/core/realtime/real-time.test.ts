import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { settled, TestClock } from '#core/controller/test-clock.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { RealTimeService } from '#sandbox'
import { RealTime, type RealTimeConnection, type RealTimeEvent } from './index.ts'
import { RealTimeError } from './real-time-error.ts'

const channel = 'chat-7'

let clock: TestClock
let phone: TestPhone
let service: RealTimeService
let realTime: RealTime
let connections: RealTimeConnection[]
/** Every request to the service, as it stands in logs on the way. */
let addresses: string[]
/** Answers in place of the service. */
let disturbance: (() => Promise<Response>) | null

beforeEach(() => {
  clock = new TestClock()
  phone = new TestPhone()
  service = new RealTimeService(clock)
  connections = []
  addresses = []
  disturbance = null
  vi.stubGlobal('fetch', async (...call: ConstructorParameters<typeof Request>) => {
    const request = new Request(...call)
    addresses.push(request.url)
    return disturbance ? disturbance() : service.routes.fetch(request)
  })
  realTime = new RealTime({
    address: 'http://localhost/sandbox/realtime',
    retries: { retryMaxAttempts: 0, retryMaxDelaySeconds: 30 },
    connectivity: { listenForNews: () => () => {} },
    ...{ phone, clock },
  })
})

afterEach(() => {
  for (const connection of connections) connection.close()
})

async function connect(userId: string) {
  const heard: RealTimeEvent[] = []
  const told: string[] = []
  const connection = await realTime.connect(
    { ...service.grant([channel]), userId },
    {
      onEvent: (event) => heard.push(event),
      onMissed: () => told.push('missed'),
      onRefused: () => told.push('refused'),
    },
  )
  connections.push(connection)
  return {
    connection,
    heard,
    told,
    texts: () => heard.flatMap(({ kind, payload }) => (kind === 'message' ? payload : [])),
  }
}

/** Somebody who has heard that they are on the channel. */
async function join(userId: string) {
  const client = await connect(userId)
  client.connection.subscribe([channel], { withPresence: true })
  await expect.poll(() => client.heard.some(({ kind, sender }) => kind === 'presence' && sender === userId)).toBe(true)
  client.heard.length = 0
  return client
}

const resume = () => phone.lifeCycle.happen('resumed')

test('two talk: words, marks and presence arrive, and what is kept can be read again later', async () => {
  const customer = await join('customer')
  const { connection } = await connect('advisor')
  const words = { Body: 'Hello? 100 % “sure”' }
  const first = await connection.publish(channel, words)
  await connection.publish(channel, { Body: 'composing' }, { isKept: false })
  service.send({ channel, kind: 1, payload: { Body: 'paused' } })
  const mark = { type: 'receipt', value: 'read' }
  await customer.connection.addAction(channel, first, mark)
  await customer.connection.addAction(channel, first, mark)
  await expect.poll(() => customer.heard).toHaveLength(4)
  expect(customer.heard).toMatchObject([
    { kind: 'message', channel, token: first, sender: 'advisor', payload: words },
    { kind: 'message', payload: { Body: 'composing' } },
    { kind: 'message', payload: { Body: 'paused' } },
    {
      kind: 'action',
      sender: 'customer',
      payload: { event: 'added', data: { ...mark, messageTimetoken: `${first}` } },
    },
  ])
  const state = { clientType: 'consumerSession', username: 'clara' }
  expect(await customer.connection.setPresenceState(channel, state)).toEqual(state)

  for (let line = 0; line < 30; line++) await connection.publish(channel, { line })
  const history = await connection.fetchHistory(channel, first - 1n)
  expect(history).toHaveLength(32)
  expect(history.slice(0, 3)).toMatchObject([customer.heard[0], customer.heard[3], { payload: { line: 0 } }])
  expect(await connection.fetchHistory(channel, first)).toHaveLength(30)
  expect(addresses.filter((address) => /Hello|composing/.test(address))).toEqual([])
})

test('interrupted while it comes back, it still hears everything once', async () => {
  const customer = await join('customer')
  const { connection } = await connect('advisor')
  await connection.publish(channel, { line: 1 })
  await expect.poll(customer.texts).toHaveLength(1)
  resume()
  const sending = connection.publish(channel, { line: 2 })
  resume()
  await sending
  resume()
  await connection.publish(channel, { line: 3 })
  await expect.poll(customer.texts).toEqual([{ line: 1 }, { line: 2 }, { line: 3 }])
  expect(customer.told).toEqual([])
})

test.for([
  { minutes: 2, told: [] },
  { minutes: 60, told: ['missed'] },
])('after $minutes minutes of sleep it tells $told', async ({ minutes, told }) => {
  const customer = await join('customer')
  phone.lifeCycle.happen('paused')
  await clock.advance(minutes * 60_000)
  resume()
  const { connection } = await connect('advisor')
  await connection.publish(channel, { line: 1 })
  await expect.poll(customer.texts).toEqual([{ line: 1 }])
  expect(customer.told).toEqual(told)
})

test('a client that gave up is told to try again, and tells that it may have missed something', async () => {
  const customer = await join('customer')
  disturbance = () => Promise.reject(new TypeError('Failed to fetch'))
  resume()
  await settled()
  const attempts = addresses.length
  await clock.advance(30_000)
  await expect.poll(() => addresses.length).toBeGreaterThan(attempts)
  expect(customer.told).toEqual([])
  disturbance = null
  const later = async () => {
    await clock.advance(30_000)
    return customer.told
  }
  await expect.poll(later).toEqual(['missed'])
})

test('who has left before they could listen stays away', async () => {
  const { connection } = await connect('customer')
  connection.close()
  connection.subscribe([channel])
  await settled()
  expect(addresses).toEqual([])
})

test('a refusal can be told from silence, and what is no longer allowed is reported', async () => {
  const customer = await connect('customer')
  const failure = (elsewhere: string) => customer.connection.publish(elsewhere, {}).catch((error: unknown) => error)
  expect(await failure('chat-8')).toEqual(new RealTimeError(403))
  customer.connection.subscribe(['chat-8'])
  await expect.poll(() => customer.told).toEqual(['refused'])
  disturbance = () => Promise.reject(new TypeError('Failed to fetch'))
  expect(await failure(channel)).toEqual(new RealTimeError(null))
})
