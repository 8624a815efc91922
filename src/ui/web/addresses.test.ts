import { expect, test } from 'vitest'
import { checkoutEnd, securePage } from './addresses.ts'

test.each([
  ['https://vixo.example/help?topic=1', true],
  ['http://127.0.0.1:5173/sandbox/pages/help', true],
  ['http://vixo.example/help', false],
  ['http://localhost.evil.example/', false],
  ['vixo.example/help', false],
  ['/help', false],
  ['javascript:alert(1)', false],
  ['file:///etc/hosts', false],
  ['', false],
])('%s is a page to show: %s', (address, isPage) => {
  expect(!!securePage(address)).toBe(isPage)
})

test.each([
  ['the checkout itself', 'https://pay.example/checkout?token=EC-1', undefined],
  ['approval', 'https://vixo.example/paypal/return?PayerID=7&token=EC-1', { token: 'EC-1' }],
  ['approval without a token', 'https://vixo.example/paypal/return', {}],
  ["a foreign customer's token", 'https://vixo.example/paypal/return?token=EC-2', {}],
  [
    'giving up, though it names the way back',
    `https://vixo.example/paypal/cancel?to=https://vixo.example/paypal/return?token=EC-1`,
    {},
  ],
  [
    'a page that only mentions the way back',
    'https://evil.example/?u=https://vixo.example/paypal/return&token=EC-1',
    undefined,
  ],
  ['the same path elsewhere', 'https://evil.example/paypal/return?token=EC-1', undefined],
  ['no address', 'about:blank', undefined],
])('a checkout at %s', (_, address, end) => {
  const checkout = {
    url: 'https://pay.example/checkout?token=EC-1',
    returnUrl: 'https://vixo.example/paypal/return',
    cancelUrl: 'https://vixo.example/paypal/cancel',
  }
  expect(checkoutEnd(address, checkout)).toEqual(end)
})
