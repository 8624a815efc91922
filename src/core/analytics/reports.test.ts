import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ApiClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { MessagingClient } from './messaging-client.ts'
import { Reports } from './reports.ts'

let market: TestMarketplace
let reports: Reports

const sandbox = 'http://localhost/sandbox'
const clara = { id: 1001, email: 'customer@example.com' }

beforeEach(() => {
  market = new TestMarketplace()
  // The services of a phone stand in a browser for themselves.
  market.phone.name = 'unknown'
  vi.stubGlobal('fetch', market.fetch)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  navigator.sendBeacon = (address, body) => {
    void market.fetch(String(address), { method: 'POST', body: body as string })
    return true
  }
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

afterEach(() => vi.restoreAllMocks())

/** What was reported, as "service: name". The clients' own starts are left out. */
const told = () =>
  market.control.reports
    .map(({ service, name }) => `${service}: ${name}`)
    .filter((report) => !/: (initialize|waitForCustomerUserId|startWithConfiguration)$/.test(report))

/** Events leave in batches, and when the page is hidden. */
const eventsArrive = (count: number) =>
  vi.waitFor(() => {
    window.dispatchEvent(new Event('visibilitychange'))
    const events = market.control.reports.filter(({ service }) => service === 'product analytics')
    expect(events).toHaveLength(count)
    return events.map(({ name, content }) => ({ name, properties: content as Record<string, unknown> }))
  }, 5_000)

test('a new customer is made known to each service in turn, with what they did before', async () => {
  reports.trackEvent('Application Opened', { platform: 'web' })
  reports.assignUser(clara, { isNew: true })
  await reports.start()
  await vi.waitFor(() => expect(told()).toHaveLength(7))
  expect(told()).toEqual([
    'marketplace: Visitor is customer',
    'session recording: setUserIdentity',
    'messaging: users/update',
    'fraud detection: setUserId',
    'attribution: setCustomerUserId',
    'attribution: start',
    'marketplace: Attribution of a device',
  ])

  const [opened, ...later] = await eventsArrive(3)
  const visitor = opened!.properties.distinct_id
  const link = market.control.reports.find(({ name }) => name === 'Visitor is customer')
  expect(link?.content).toEqual({ userId: '1001', distinctId: visitor })
  expect(opened).toMatchObject({
    name: 'Application Opened',
    properties: { platform: 'unknown', app_type: 'consumer_app' },
  })
  expect(later).toMatchObject([
    { name: '$identify', properties: { distinct_id: '1001', $anon_distinct_id: visitor } },
    { name: 'ATT Preferences Changed', properties: { distinct_id: '1001', value: 'Enabled' } },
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
  await vi.waitFor(() => expect(told()).toEqual(['fraud detection: setUserId']))
})

test('a log-out drops what was still to be told, and the next customer needn’t wait', async () => {
  market.control.disturb('POST /sandbox/messaging/api/users/update', { answer: 'silence', times: 1 })
  await reports.start()
  reports.assignUser(clara, { to: ['messaging', 'fraudDetection'] })
  await market.clock.advance(5_000)
  reports.unAssignUser()
  reports.assignUser({ id: 1002, email: 'olivia@example.com' }, { to: ['messaging'] })
  await market.clock.advance(60_000)
  await vi.waitFor(() => expect(told()).toHaveLength(2))
  expect(told()).toEqual(['fraud detection: unsetUserId', 'messaging: users/update'])
})
