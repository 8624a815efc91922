import { expect, test } from 'vitest'
import { settled } from '#core/controller/test-clock.ts'
import { AccountAttentionController } from '#data/customer/account-attention-controller.ts'
import { AppBadge } from './app-badge.ts'
import { openInbox } from './notifications/test-inbox.ts'

test.each([
  ['android', 'authorized', [2, 5]],
  ['android', 'denied', [2]],
  ['ios', 'authorized', [2, 5, 5]],
] as const)(
  'on %s, with notifications %s, the icon is given %j while mails and notifications come in, and nothing once the customer has left',
  async (platform, status, shown) => {
    const { market, user, inbox } = await openInbox()
    const attention = new AccountAttentionController(market.api, user, { hasPaymentMethods: async () => true })
    const numbers: number[] = []
    const push = {
      authorizationStatus: async () => status,
      setBadge: async (count: number) => void numbers.push(count),
    }
    new AppBadge(push, attention, inbox, user, platform)
    await settled()
    expect(numbers).toEqual([])
    await attention.handled({ type: 'refresh' })
    await settled()
    for (let time = 0; time < 2; time++) {
      await inbox.fetchInAppMessages()
      await settled()
    }
    expect(numbers).toEqual(shown)
    await market.beVisitor()
    const nothing = { state: {}, listen: () => () => {} }
    new AppBadge(push, nothing as never, nothing as never, user, platform)
    await expect.poll(() => numbers.at(-1)).toBe(0)
  },
)
