import { expect, test } from 'vitest'
import { PayPalAccount, PayPalAccountRequest, PayPalTokenRequest } from './pay-pal.ts'
import { PaymentMethod, PaymentMethodsResponse, PrimaryCardRequest } from './payment-methods.ts'
import { testRoundTrips } from './test-round-trip.ts'

const method = {
  id: 31,
  chargeAccountType: 0,
  email: null,
  last4Digits: '4242',
  creditCardType: 'Visa',
  isPrimary: true,
  expiredCard: false,
  isTemporal: false,
}
testRoundTrips({
  'what a customer pays with': [
    PaymentMethodsResponse,
    { paymentMethods: [method, { ...method, id: 32, chargeAccountType: 3, isPrimary: false }], TotalCount: 2 },
  ],
  'a new default': [PrimaryCardRequest, { paymentMethod: { id: 32, isPrimary: true } }],
  'a token of PayPal, asked for': [
    PayPalTokenRequest,
    { paypalToken: { userId: 1042, returnUrl: '/paypal/return', cancelUrl: '/paypal/cancel', token: null } },
  ],
})

test('a PayPal account says by itself what it is', () => {
  const account = new PayPalAccount({ paypalExpressCheckoutToken: 'EC-1', eventSource: 'AndroidApp' })
  expect(PayPalAccountRequest.write(account)).toEqual({
    paymentMethod: {
      paypalExpressCheckoutToken: 'EC-1',
      eventSource: 'AndroidApp',
      isPrimary: true,
      chargeAccountType: 1,
    },
  })
})

test('a kind that nobody knows yet is another one', () => {
  expect(PaymentMethod.fromJson({ ...method, chargeAccountType: 9 }).chargeAccountType).toBe('other')
})
