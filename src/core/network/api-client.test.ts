import { beforeEach, expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { catchRaised } from '#core/controller/test-raised.ts'
import { int, optional, record } from '#core/values/index.ts'
import { ApiClient } from './api-client.ts'
import * as errors from './api-errors.ts'
import type { ApiRequest, ApiResponse } from './interceptor.ts'
import { TestMarketplace } from './test-marketplace.ts'

class MailCount extends record('MailCount', { totalMails: int, unreadEmails: int }) {}

let market: TestMarketplace
beforeEach(() => {
  market = new TestMarketplace()
})

test('a reply comes as the model that was asked for, or as it is', async () => {
  await market.signIn()
  expect(await market.api.get('mail/status', MailCount)).toBeInstanceOf(MailCount)
  expect(await market.api.get('/mail/status?a=1', null, { query: { b: 'x & y', c: null, d: [2, 3] } })).toMatchObject({
    status: 200,
    address: 'http://localhost/api/mail/status?a=1&b=x+%26+y&d=2&d=3',
    body: { totalMails: expect.any(Number) },
  })
})

type Disturbance = Parameters<TestMarketplace['control']['disturb']>[1] | 'offline'

test.each<[Disturbance, new (...values: never[]) => errors.ApiError, code: number, message: string]>([
  ['offline', errors.NoConnectionError, -1, 'No Internet Connection'],
  [{ answer: 'silence' }, errors.RequestTimeoutError, 0, 'The request timed out'],
  [{ answer: 400, body: { why: 'no' } }, errors.BadRequestError, 400, '{"why":"no"}'],
  [{ answer: 401, body: { why: 'no' } }, errors.UnauthorizedError, 401, '{"why":"no"}'],
  [{ answer: 403 }, errors.ForbiddenError, 403, '403'],
  [{ answer: 404 }, errors.NotFoundError, 404, '404'],
  [{ answer: 422, body: { why: 'no' } }, errors.UnprocessableEntityError, 422, '{"why":"no"}'],
  [{ answer: 402 }, errors.ServerError, 402, '402'],
  [{ answer: 500 }, errors.ServerError, 500, '500'],
  [{ answer: 'garbage' }, errors.InvalidReplyError, 200, 'GET mail/status: expected MailCount'],
  [
    { answer: 200, body: { totalMails: 'many' } },
    errors.InvalidReplyError,
    200,
    'GET mail/status: MailCount.totalMails',
  ],
])('%j is told apart', async (disturbance, Kind, code, message) => {
  if (disturbance === 'offline') market.control.isOffline = true
  else market.control.disturb('GET /api/mail/status', disturbance)
  const failure = market.api.get('mail/status', MailCount).catch((error) => error)
  await market.clock.advance(60_000)
  const error = await failure
  expect(error).toBeInstanceOf(Kind)
  expect(error).toMatchObject({ code, message: expect.stringContaining(message), call: { path: 'mail/status' } })
  expect(market.reported).toEqual(Kind === errors.InvalidReplyError ? [error] : [])
})

test('a question whose connection breaks is asked once more, and nothing else is', async () => {
  const calls: string[] = []
  const fetch: typeof globalThis.fetch = async (_, call) => {
    calls.push(call!.method!)
    if (calls.length !== 2) throw new TypeError('Failed to fetch')
    return new Response('{}')
  }
  const api = new ApiClient('http://localhost', { fetch })
  expect(await api.get('balance')).toMatchObject({ status: 200 })
  await expect(api.post('balance')).rejects.toBeInstanceOf(errors.NoConnectionError)
  expect(calls).toEqual(['GET', 'GET', 'POST'])
})

test('what does no harm twice is asked once more within seconds when its answer gets lost, and nothing else is', async () => {
  const calls: string[] = []
  const late: (() => void)[] = []
  const fetch: typeof globalThis.fetch = async (_, call) => {
    const { nonce } = call!.headers as { nonce?: number }
    calls.push(`${call!.method} ${nonce}`)
    if (calls.length % 2) await new Promise<void>((answer) => late.push(answer))
    return new Response('{}')
  }
  let nonce = 0
  const replies: unknown[] = []
  const sign = {
    onRequest: (request: ApiRequest) => void Object.assign(request.headers, { nonce: ++nonce }),
    onReply: (_: ApiResponse, { headers }: ApiRequest) => void replies.push(headers.nonce),
  }
  const { clock } = market
  const api = new ApiClient('http://localhost', { clock, fetch, interceptors: [sign] })

  const asked = api.get('balance')
  await clock.advance(10_000)
  expect(await asked).toMatchObject({ status: 200 })
  const repeated = api.post('login', {}, null, { isRepeatable: true })
  await clock.advance(10_000)
  expect(await repeated).toMatchObject({ status: 200 })
  const paid = api.post('balance').catch((error) => error)
  await clock.advance(60_000)
  expect(await paid).toBeInstanceOf(errors.RequestTimeoutError)
  // A signature counts once, and a late answer not at all.
  expect(calls).toEqual(['GET 1', 'GET 1', 'POST 2', 'POST 3', 'POST 4'])
  for (const answer of late) answer()
  await settled()
  expect(replies).toEqual([1, 3])
})

test.each(['GET', 'POST'] as const)(
  '%s: what was under way when the phone has changed its network is asked once more',
  async (method) => {
    const broken: (() => void)[] = []
    let hasChanged = false
    const fetch: typeof globalThis.fetch = async () => {
      if (!hasChanged) await new Promise((_, fail) => broken.push(() => fail(new TypeError('Failed to fetch'))))
      return new Response('{}')
    }
    const { clock } = market
    const api = new ApiClient('http://localhost', { clock, fetch })
    for (const silence of [0, 11_000]) {
      hasChanged = false
      const answer = method === 'GET' ? api.get('balance') : api.post('login', {}, null, { isRepeatable: true })
      answer.catch(() => {})
      await clock.advance(silence)
      await settled()
      hasChanged = true
      for (const fail of broken.splice(0)) fail()
      expect(await answer).toMatchObject({ status: 200 })
    }
  },
)

test('what is answered is never sent anew, though its first try breaks later', async () => {
  const bodies: unknown[] = []
  let breakFirst = () => {}
  const fetch: typeof globalThis.fetch = async (_, call) => {
    bodies.push(call!.body)
    if (bodies.length > 1) return new Response('{}')
    return new Promise((_, fail) => {
      breakFirst = () => fail(new TypeError('Failed to fetch'))
    })
  }
  const { clock } = market
  const api = new ApiClient('http://localhost', { clock, fetch })
  const given = api.put('heart', true, null, { isRepeatable: true })
  await clock.advance(10_000)
  await given
  await api.put('heart', false, null, { isRepeatable: true })
  breakFirst()
  await settled()
  expect(bodies).toEqual(['true', 'true', 'false'])
})

test('a server on the way that has lost the marketplace is asked once more, where that does no harm', async () => {
  const call = '/api/countries'
  for (const answer of [502, 503, 504]) {
    market.control.disturb(call, { answer, times: 1 })
    expect(await market.api.get('countries')).toMatchObject({ status: 200 })
  }
  market.control.disturb(call, { answer: 502, times: 3 })
  await expect(market.api.post('countries')).rejects.toMatchObject({ code: 502 })
  await expect(market.api.get('countries')).rejects.toMatchObject({ code: 502 })
})

test('a reply that stops half-way times out as well', async () => {
  const endless = new ReadableStream({ start: (body) => body.enqueue(new TextEncoder().encode('{"a')) })
  const { clock } = market
  const api = new ApiClient('http://localhost', { clock, fetch: async () => new Response(endless) })
  const failure = api.get('slow').catch((error) => error)
  await clock.advance(60_000)
  expect(await failure).toBeInstanceOf(errors.RequestTimeoutError)
})

test.each(['""', '"The data couldn’t be read because it isn’t in the correct format."'])(
  'a reply without a body has none, also where native HTTP hands over %s',
  async (words) => {
    const headers = { 'content-type': 'application/json', 'content-length': '0' }
    const api = new ApiClient('http://localhost', { fetch: async () => new Response(words, { headers }) })
    expect(await api.post('phones', {}, optional(MailCount))).toBeNull()
  },
)

test('customers hear of a fault of the app as of a failed call, and only the fault is reported', () => {
  const raised = catchRaised()
  const fault = new TypeError('undefined is not a function')
  for (const error of [new errors.NoConnectionError(), fault]) expect(errors.failureOf(error).take()).toBe(error)
  expect(raised).toEqual([fault])
})
