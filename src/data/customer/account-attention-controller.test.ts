import { beforeEach, expect, test } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { AccountAttentionController, needsAttention } from '#data/customer/account-attention-controller.ts'
import { paymentMethods } from '#data/customer/payment-methods.ts'
import { storedUser } from '#data/customer/stored-user.ts'
import { customerMarketplace } from '#data/customer/test-customer.ts'

const phone = (isPrimary: boolean, isSmsNotificationEnabled: boolean) => ({
  userPhone: [{ isPrimary, isSmsNotificationEnabled }],
})
const methods = (...paymentMethods: object[]) => ({ paymentMethods, TotalCount: paymentMethods.length })
const wellKept = {
  'mail/status': { totalMails: 5, unreadEmails: 0 },
  'users/*/phones': phone(true, true),
  'users/*/payment-methods': methods({ id: 1, chargeAccountType: 0, isPrimary: true }),
}
const neglected = {
  'mail/status': { totalMails: 5, unreadEmails: 2 },
  'users/*/phones': phone(true, false),
  'users/*/payment-methods': methods(),
}

let market: TestMarketplace
let attention: AccountAttentionController

function refresh(replies: typeof wellKept, answer = 200) {
  market.control.calm()
  for (const [call, body] of Object.entries(replies)) market.control.disturb(`GET /api/${call}`, { answer, body })
  attention.add({ type: 'refresh' })
}

beforeEach(async () => {
  market = customerMarketplace()
  const { services } = market
  attention = new AccountAttentionController(market.api, services.get(storedUser), services.get(paymentMethods))
  await market.signIn()
  refresh(neglected)
  await expect
    .poll(() => attention.state)
    .toEqual({ unreadMails: 2, isPhoneSilent: true, getsNoTexts: true, hasNothingToPayWith: true })
})

test.each([
  ['all is well', {}, false],
  ['a mail is unread', { 'mail/status': neglected['mail/status'] }, true],
  ['no message reaches the primary phone', { 'users/*/phones': phone(true, false) }, true],
  ['none reaches another phone', { 'users/*/phones': phone(false, false) }, false],
  ['there is nothing to pay with', { 'users/*/payment-methods': methods() }, true],
])('when %s', async (_, replies, isNeeded) => {
  const heard: boolean[] = []
  attention.listen((state) => heard.push(needsAttention(state)))
  refresh({ ...wellKept, ...replies })
  await expect.poll(() => heard.length).toBeGreaterThan(1)
  await expect.poll(() => needsAttention(attention.state)).toBe(isNeeded)
})

test('what fails to load stays as it was', async () => {
  refresh(wellKept, 500)
  await expect.poll(() => market.logged).toHaveLength(3)
  expect(needsAttention(attention.state)).toBe(true)

  // What was just saved is known all the same.
  await attention.handled({ type: 'phoneSaved', getsTexts: true })
  expect(attention.state).toMatchObject({ isPhoneSilent: false, getsNoTexts: false })
})
