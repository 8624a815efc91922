import { expect, test } from 'vitest'
import { dialCodes } from '#data/dial-codes.ts'
import { countryOfPhone, readPhoneNumber } from '#data/phone-numbers.ts'
import { countCardDigits, validateCardNumber, validateExpiration } from './card-rules.ts'
import { findCountries } from './country-picker.tsx'
import { validateEmail, validatePassword } from './credentials.ts'

const country = (code: string) => dialCodes.find((each) => each.code === code)!

test.each([
  ['a@b.co', true],
  ['me@x.com', true],
  ['maya.lee+app@mail.example.org', true],
  ['maya@192.168.0.255', true],
  ['', false],
  [null, false],
  ['maya@', false],
  ['maya@example.store', false],
  ['maya@192.168.0.256', false],
  ['maya@example.com ', false],
])('the e-mail address %j is valid: %s', (text, isValid) => {
  expect(validateEmail(text)).toBe(isValid ? null : 'Please enter a valid email address.')
})

test.each([
  ['1234567', false],
  ['12345678', true],
  ['x'.repeat(30), true],
  ['x'.repeat(31), false],
  [' abcdefgh', false],
  ['abcdefgh ', false],
  ['abcd efgh', true],
])('the password %j is valid: %s', (text, isValid) => {
  expect(validatePassword(text) === null).toBe(isValid)
})

test.each([
  ['', 'Card Number is required'],
  ['4111 111', 'Invalid Card Number'],
  ['4111 1111 1111 1112', 'Invalid Card Number'],
  ['4111 1111 1111 1111', null],
  ['3782 822463 10005', null],
])('the card number %j: %s', (text, message) => {
  expect(validateCardNumber(text)).toBe(message)
})

test('a card number is counted against the length of its brand', () => {
  expect(['', '3', '37', '4111 1'].map(countCardDigits)).toEqual(['0/16', '1/16', '2/15', '5/16'])
})

test.each([
  ['05/20', false],
  ['12/26', false],
  ['01/27', true],
  ['13/27', false],
  ['1/27', false],
  ['', false],
])('in December 2026 a card until %s is valid: %s', (text, isValid) => {
  expect(validateExpiration(text, new Date(2026, 11, 31)) === null).toBe(isValid)
})

test.each([
  ['united states', ['United States']],
  ['uni', ['United Arab Emirates', 'United Kingdom', 'United States']],
  ['ALAND', ['Åland Islands']],
  ['kingdom', ['United Kingdom']],
  ['xyz', []],
])('the search for %j finds %j', (query, names) => {
  expect(findCountries(dialCodes, query).map(({ name }) => name)).toEqual(names)
})

test('before a search all countries are there, each once', () => {
  const codes = findCountries(dialCodes, ' ').map(({ code }) => code)
  expect(new Set(codes).size).toBe(codes.length)
  expect(codes).toHaveLength(dialCodes.length)
})

test.each([
  ['US', '202-555-0143', '2025550143'],
  ['US', '1-202-555-0143', '2025550143'],
  ['US', '202-555-014', null],
  ['US', '+44 20 7946 0018', null],
  ['GB', '020 7946 0018', '2079460018'],
  ['GB', '20 7946 0018', '2079460018'],
  ['AS', '733-1234', '7331234'],
  ['PR', '787-555-0123', '7875550123'],
  ['MX', '+52 1 55 1234 5678', '5512345678'],
])('with the dial code of %s, the number %s is %s', (code, text, number) => {
  expect(readPhoneNumber(text, country(code))).toBe(number)
})

test('an international number has its country, as far as that is offered', () => {
  expect(countryOfPhone('+44 20 7946 0018', dialCodes)?.code).toBe('GB')
  expect(countryOfPhone('+44 20 7946 0018', [country('US')])).toBeUndefined()
})
