import { expect, test } from 'vitest'
import { testRoundTrips } from './test-round-trip.ts'
import {
  AddFundsPayment,
  AddFundsRequest,
  PostPayEligibilityResponse,
  PriceBuckets,
  WalletPayRequest,
} from './top-ups.ts'

const walletPayment = {
  paymentInfo: { amount: 1999, currency: 'USD', clientIp: '203.0.113.7', iovationDeviceId: 'd7' },
  paymentData: {
    data: 'c2VjcmV0',
    signature: 'c2lnbmF0dXJl',
    header: { publicKeyHash: 'aGFzaA==', ephemeralPublicKey: 'a2V5', transactionId: '5f2e' },
    version: 'EC_v1',
  },
}

testRoundTrips({
  'price buckets': [
    PriceBuckets,
    {
      isAddFundsRequired: true,
      userPriceBuckets: [{ boxOrder: 1, totalPrice: 24.95, minuteQuantity: 5, default: true }],
    },
  ],
  'a top-up': [
    AddFundsRequest,
    {
      amount: '25.0',
      cvvCode: null,
      userAccountId: '812',
      usePrimaryAccount: 'false',
      eventSource: 8,
      offerId: null,
      additionalFundsInfo: { priceBucketMinutes: '5', source: 'mid_chat', rechargeMethod: 2 },
      checkoutComDeviceId: null,
    },
  ],
  'a payment by the wallet': [WalletPayRequest, walletPayment],
})

test('a customer is no candidate for paying later unless told so', () => {
  expect(PostPayEligibilityResponse.read({ chatPostPayEligibility: {} })).toMatchObject({
    isAvailable: false,
    useTavelPay: false,
  })
})

test('the wallet is charged to the cent, and its secrets stay out of the logs', () => {
  const centsOf = (amount: number) =>
    new AddFundsPayment({ amount, clientIp: '', iovationDeviceId: '' }).toJson().amount
  expect([19.99, 25.5, 0.29, 500].map(centsOf)).toEqual([1999, 2550, 29, 50000])
  expect(String(WalletPayRequest.fromJson(walletPayment))).toMatch(
    /paymentData: WalletPaymentData\(data: \*+, signature: \*+, header: \*+, version: EC_v1\)/,
  )
})
