import type { Window } from 'happy-dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { ApiClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { MessagingClient } from './messaging-client.ts'
import { Reports } from './reports.ts'
// Loaded ahead of time: on a busy machine the clients take longer than a test may.
import './outside-services.ts'

let market: TestMarketplace
let reports: Reports
let logged: string[]

const sandbox = 'http://localhost/sandbox'
const clara = { id: 1001, email: 'customer@example.com' }

beforeEach(() => {
  market = new TestMarketplace()
  logged = []
  // The services of a phone stand in a browser for themselves.
  market.phone.name = 'unknown'
  const { settings } = (window as unknown as Window).happyDOM
  settings.fetch.interceptor = {
    beforeAsyncRequest: async ({ request }) => (await market.fetch(request as never)) as never,
  }
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  const { clock, fetch } = market
  const key = {
    onRequest: ({ headers }: { headers: Record<string, string> }) =>
      void Object.assign(headers, { api_key: 'local-messaging-key' }),
  }
  reports = new Reports({
    environment: 'production',
    settings: {
      analytics: {
        mixpanelNewInstanceToken: 'local-analytics',
        sentryDSN: `${sandbox}/crashes/1`,
        uxCamKey: 'local-session-recording',
        enableEmailTracking: false,
      },
      appsFlyer: { androidAppId: 'com.malvora.vixo', iOSAppId: '0', devKey: 'local-attribution' },
      sift: { accountId: 'local-fraud-detection', beaconKey: 'local-fraud-beacon' },
    },
    productAnalyticsURL: `${sandbox}/analytics`,
    phoneServicesURL: `${sandbox}/phone/`,
    phone: market.phone,
    api: market.api,
    log: { logInformation: (text) => void logged.push(text) },
    geoIp: new ApiClient(`${sandbox}/ip`, { clock, fetch }),
    messaging: new MessagingClient({
      api: new ApiClient(`${sandbox}/messaging/api`, { clock, fetch, interceptors: [key] }),
      platform: 'unknown',
      applicationNames: { android: '', ios: '' },
      pushToken: async () => null,
    }),
    clock,
  })
})

const isEvent = ({ service }: { service: string }) => service === 'product analytics'

/** What was reported besides events, as "service: name". The clients' own starts are left out. */
const told = () =>
  market.control.reports
    .filter((report) => !isEvent(report))
    .map(({ service, name }) => `${service}: ${name}`)
    .filter((report) => !/: (initialize|waitForCustomerUserId|startWithConfiguration)$/.test(report))

/** Events leave in batches, and when the page is hidden. */
const events = () => {
  window.dispatchEvent(new Event('visibilitychange'))
  return market.control.reports.filter(isEvent) as { name: string; content: Record<string, unknown> }[]
}

test('a new customer is made known to each service in turn, with what they did before', async () => {
  reports.trackEvent('Application Opened', { platform: 'web' })
  reports.assignUser(clara, { isNew: true })
  await reports.start()
  await expect
    .poll(told)
    .toEqual([
      'marketplace: Visitor is customer',
      'session recording: setUserIdentity',
      'messaging: users/update',
      'fraud detection: setUserId',
      'attribution: setCustomerUserId',
      'attribution: start',
      'marketplace: Attribution of a device',
    ])

  expect(logged).toEqual(['Iterable User Update: true Iterable Push Token: false'])

  await expect.poll(events).toHaveLength(3)
  const [opened, ...later] = events()
  const visitor = opened!.content.distinct_id
  const link = market.control.reports.find(({ name }) => name === 'Visitor is customer')
  expect(link?.content).toEqual({ userId: '1001', distinctId: visitor })
  expect(opened).toMatchObject({
    name: 'Application Opened',
    content: { platform: 'unknown', app_type: 'consumer_app' },
  })
  expect(later).toMatchObject([
    { name: '$identify', content: { distinct_id: '1001', $anon_distinct_id: visitor } },
    { name: 'ATT Preferences Changed', content: { distinct_id: '1001', value: 'Enabled' } },
  ])
  expect(JSON.stringify(market.control.reports)).not.toContain(location.href)
})

test('a service that fails or hangs holds up the others for ten seconds at most', async () => {
  market.control.disturb('POST /sandbox/phone/session-recording', { answer: 500 })
  market.control.disturb('POST /sandbox/messaging/api/users/update', { answer: 'silence' })
  await reports.start()
  reports.assignUser(clara, { to: ['recording', 'messaging', 'fraudDetection'] })
  await market.clock.advance(9_999)
  expect(told()).toEqual([])
  await market.clock.advance(1)
  await expect.poll(told).toEqual(['fraud detection: setUserId'])
})

test('a log-out drops what was still to be told, and the next customer needn’t wait', async () => {
  market.control.disturb('POST /sandbox/messaging/api/users/update', { answer: 'silence', times: 1 })
  await reports.start()
  reports.assignUser(clara, { to: ['messaging', 'fraudDetection'] })
  await market.clock.advance(5_000)
  void reports.unAssignUser()
  reports.assignUser({ id: 1002, email: 'olivia@example.com' }, { to: ['messaging'] })
  await market.clock.advance(60_000)
  await expect
    .poll(() => told().sort())
    .toEqual([
      'attribution: unsetCustomerUserId',
      'fraud detection: unsetUserId',
      'messaging: users/update',
      'session recording: unsetUserIdentity',
    ])
})
