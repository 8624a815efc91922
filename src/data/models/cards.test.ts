import { expect, test } from 'vitest'
import {
  AddCardDetails,
  AddCardRequest,
  Address,
  CardResponse,
  CardValidationResult,
  creditCardTypeNamed,
} from './cards.ts'
import { testRoundTrips } from './test-round-trip.ts'

const address = {
  addressLine1: null,
  addressLine2: null,
  city: null,
  stateCode: null,
  postalCode: '10001',
  countryCode: 'US',
}
const entry = { nameOnAccount: 'Dana Reed', eventSource: 'IosApp', deviceId: 'd-1', address }

testRoundTrips({
  'a stored card': [
    CardResponse,
    {
      creditCard: {
        last4Digits: '4242',
        id: 31,
        creditCardType: 'Visa',
        isPrimary: true,
        expiration: '0527',
        isScanned: false,
        cvvCode: null,
        fullNumber: 'FullNumber',
        nameOnAccount: 'Dana Reed',
        eventSource: null,
        deviceId: null,
        token: null,
        name: null,
        address,
      },
      errors: null,
      isValid: true,
    },
  ],
  'a new card, typed into the form of the processor': [
    AddCardRequest,
    {
      creditCard: {
        isPrimary: true,
        expiration: '',
        isScanned: false,
        cvvCode: null,
        fullNumber: null,
        ...entry,
        token: 'tok_1',
        checkoutComDeviceId: 'dsid_1',
        checkoutComToken: {
          token: 'tok_1',
          scheme: 'Visa',
          expiry_month: 5,
          expiry_year: 2027,
          bin: '424242',
          last4: '4242',
          name: 'Dana Reed',
          billing_address: { country: 'US', zip: '10001' },
          phone: { number: null },
          type: 'card',
          expires_on: '2026-12-30T10:15:00Z',
        },
      },
    },
  ],
})

test('a brand that nobody knows yet', () => {
  expect([creditCardTypeNamed('MasterCard'), creditCardTypeNamed('card')]).toEqual(['mastercard', 'unknown'])
})

test('a refusal comes without a card, with a message for a field or several', () => {
  const refused = { errors: { postalCode: ['Wrong', 'Too short'], cvvCode: 'Missing' }, isValid: false }
  const { creditCard, errors } = CardResponse.fromJson(refused)
  expect(creditCard).toBeNull()
  expect(errors?.get('cvvCode')).toEqual(['Missing'])
  expect(CardValidationResult.fromJson(refused).errors?.get('postalCode')?.[0]).toBe('Wrong')
})

test("a card's number, code and token stay out of the logs", () => {
  const card = new AddCardDetails({
    ...entry,
    address: new Address(address),
    expiration: '0527',
    fullNumber: '4242424242424242',
    cvvCode: '987',
    token: 'tok_1',
  })
  expect(card.toJson()).toMatchObject({ fullNumber: '4242424242424242', cvvCode: '987' })
  expect(String(card)).not.toMatch(/4242|987|tok_1/)
})
