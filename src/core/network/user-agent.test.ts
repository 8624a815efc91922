import { expect, test } from 'vitest'
import type { PlatformName } from '#core/platform/index.ts'
import { TestPhone } from '#core/platform/test-phone.ts'
import { buildUserAgent } from './user-agent.ts'

test.each<[PlatformName, buildNumber: string, osVersion: string, expected: string]>([
  ['android', '512', '14', 'VixoConsumerApp/4.2.0+512 Android/14'],
  ['ios', '512', '17.5', 'VixoConsumerApp/4.2.0+512 iOS/17.5'],
  ['ios', '', '', 'VixoConsumerApp/4.2.0 iOS'],
  ['unknown', '', '17.5', 'VixoConsumerApp/4.2.0'],
])('on %s', async (name, buildNumber, osVersion, expected) => {
  const phone = new TestPhone()
  const [app, device] = [await phone.appInfo(), await phone.device()]
  const like = { name, appInfo: async () => ({ ...app, buildNumber }), device: async () => ({ ...device, osVersion }) }
  expect(await buildUserAgent(like)).toBe(expected)
})
