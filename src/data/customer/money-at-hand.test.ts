import { beforeEach, expect, test, vi } from 'vitest'
import type { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Balance } from '#data/models/funds.ts'
import { PaymentMethod, type PaymentType } from '#data/models/payment-methods.ts'
import { customerBalance } from './customer-balance.ts'
import { PaymentMethods, paymentMethods } from './payment-methods.ts'
import { storedUser } from './stored-user.ts'
import { customerMarketplace } from './test-customer.ts'

let market: TestMarketplace
beforeEach(() => {
  market = customerMarketplace()
})

test('the newest word on the balance counts', async () => {
  const balance = market.services.get(customerBalance)
  const heard: (number | null | undefined)[] = []
  balance.listen((now) => heard.push(now ? now.monetary : null))
  await market.signIn()
  market.control.disturb('GET /api/users/*/balance', { delay: 1_000, times: 1 })
  const slow = balance.refresh()
  await market.clock.advance(0)
  balance.set(new Balance({ monetary: 49.5 }))
  await market.clock.advance(1_000)
  expect((await slow).monetary).toBe(24.5)
  expect(heard).toEqual([49.5])
})

test.each<[string, PaymentType[], boolean, number | null]>([
  ['the wallet that is the default', ['cc', 'applePay'], true, 2],
  ['the default, where the wallet may not pay', ['cc', 'applePay'], false, 1],
  ['nothing, where there is nothing', [], true, null],
])('what pays by itself is %s', async (_, types, canPay, id) => {
  const user = await market.signIn()
  await market.services.get(storedUser).change(user.id, (user) => user.with({ isApplePayEnabled: true }))
  const stored = types.map(
    (chargeAccountType, i) => new PaymentMethod({ id: i + 1, chargeAccountType, isPrimary: true }),
  )
  const body = { paymentMethods: stored.map((method) => method.toJson()), TotalCount: stored.length }
  market.control.disturb('GET /api/users/*/payment-methods', { answer: 200, body })
  const wallet = { userCanPay: vi.fn(async () => ({ canPay })) }
  const methods = new PaymentMethods(market.api, market.services.get(storedUser), wallet, {})
  expect((await methods.fetchPrimaryMethod())?.id ?? null).toBe(id)
  expect(await methods.hasPaymentMethods()).toBe(types.length > 0)
})

test('a customer who has a card can pay with it', async () => {
  await market.signIn()
  expect(await market.services.get(paymentMethods).hasPaymentMethods()).toBe(true)
})
