import { beforeEach, expect, test } from 'vitest'
import type { CrashReport } from '#core/analytics/index.ts'
import { settled } from '#core/controller/test-clock.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { errorReporter } from './error-reports.ts'

let market: TestMarketplace
let recorded: CrashReport[]
let logged: string[]
let report: (error: unknown) => void

beforeEach(() => {
  market = new TestMarketplace()
  recorded = []
  logged = []
  report = errorReporter({
    user: new StoredUser(market.store),
    log: { logInformation: (text) => logged.push(text), logError: () => {} },
    crashReports: { record: (report) => void recorded.push(report) },
    screenRoute: () => '/topics',
  })
})

const failureOf = (call: Promise<unknown>) =>
  call.then(
    () => expect.unreachable(),
    (error: unknown) => error,
  )

test('a fault of the app is logged and recorded, with the customer and the page', async () => {
  const { id } = await market.signIn()
  report(new TypeError('undefined is not a function'))
  report('just a text')
  await expect.poll(() => recorded).toHaveLength(2)

  const { keys, isFatal, userId } = recorded[0]!
  expect(isFatal).toBe(true)
  expect(userId).toBe(String(id))
  expect(keys).toMatchObject({ user_id: userId, screen_route: '/topics', is_connectivity_issue: 'false' })
  const start = `ErrorId: ${keys.error_id} | UserId: ${id} | ScreenRoute: /topics | TypeError: undefined is not a function | `
  expect(logged[0]!.startsWith(start)).toBe(true)
  expect(logged[1]!.endsWith('| just a text | null')).toBe(true)
})

test('a failed call is no fault of the app, and a lost connection is no news at all', async () => {
  market.control.disturb('GET /api/countries', { answer: 500 })
  report(await failureOf(market.api.get('countries', null, { query: { name: 'typed' } })))
  report(new Error('Connection refused'))
  market.control.isOffline = true
  report(await failureOf(market.api.get('countries')))
  await expect.poll(() => recorded).toHaveLength(2)
  await settled()

  expect(recorded.map(({ isFatal, keys }) => [isFatal, keys.is_connectivity_issue, keys.network_info])).toEqual([
    [false, 'true', expect.stringMatching(/^Endpoint: http:\/\/localhost\/api\/countries\nStatus Code: 500\n/)],
    [false, 'true', undefined],
  ])
  expect(logged).toEqual([])
})

test('an unreadable store keeps no error from being reported', async () => {
  market.phone.vault.get = () => Promise.reject(new Error('no store'))
  report(new Error('first'))
  await expect.poll(() => recorded).toHaveLength(1)
  expect(recorded[0]!.userId).toBe('unknown')
})
