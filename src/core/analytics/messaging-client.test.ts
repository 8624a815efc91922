import { expect, test, vi } from 'vitest'
import { ApiClient } from '#core/network/index.ts'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { MessagingClient } from './messaging-client.ts'

function messaging(platform: 'android' | 'ios', key = 'local-messaging-key') {
  const { clock, fetch, control } = new TestMarketplace()
  const onRequest = ({ headers }: { headers: Record<string, string> }) => void Object.assign(headers, { api_key: key })
  const api = new ApiClient('http://localhost/sandbox/messaging/api/', { clock, fetch, interceptors: [{ onRequest }] })
  const applicationNames = { android: 'com.example.android', ios: 'com.example.ios' }
  const client = new MessagingClient({ api, platform, applicationNames, pushToken: async () => 'Token:A1' })
  return { client, reports: () => control.reports.map(({ name, content }) => [name, content]) }
}

test.each([
  ['android', { platform: 'GCM', applicationName: 'com.example.android', token: 'Token:A1' }],
  ['ios', { platform: 'APNS', applicationName: 'com.example.ios', token: 'token:a1' }],
] as const)('a customer can be reached on %s, until they sign out', async (platform, device) => {
  const { client, reports } = messaging(platform)
  await client.updateMessagingUser('clara@example.com')
  const told = [
    ['users/update', { email: 'clara@example.com', preferUserId: false, mergeNestedObjects: false }],
    ['users/registerDeviceToken', { email: 'clara@example.com', preferUserId: false, device }],
  ]
  expect(reports()).toEqual(told)

  await client.renewPushToken()
  expect(reports()).toEqual([...told, ...told])

  const update = client.updateMessagingUser('clara@example.com')
  client.forgetUser()
  await update
  await client.renewPushToken()
  expect(reports()).toEqual([...told, ...told, told[0]])
})

test('a service that refuses the customer isn’t told of their phone, and no secret is printed', async () => {
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { client, reports } = messaging('android', 'a wrong key')
  await client.updateMessagingUser('clara@example.com')
  expect(reports()).toEqual([])
  expect(printed.mock.calls.flat().join()).toMatch(/BadApiKey/)
  expect(printed.mock.calls.flat().join()).not.toMatch(/a wrong key|clara|A1/)
})
