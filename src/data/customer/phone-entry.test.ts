import { expect, test } from 'vitest'
import { PhoneNumber } from '#data/models/phones.ts'
import { fullNumber } from '#data/phone-numbers.ts'
import { isNewNumber, takesTexts } from './phone-entry.ts'

test.each([
  ['US', '1', '2025550101', '12025550101', true],
  ['PR', '1', '7875550123', '17875550123', true],
  // Typed under the flag that the field starts with.
  ['US', '1', '4165550123', '14165550123', false],
  ['GU', '1 671', '6465550', '16716465550', false],
  ['GB', '44', '2079460018', '442079460018', false],
])('%s +%s %s is %s, gets text messages: %s', (countryCode, dialCode, number, full, getsTexts) => {
  const typed = { countryCode, dialCode, number, isValid: true }
  expect([fullNumber(typed), takesTexts({ typed })]).toEqual([full, getsTexts])
  const onFile = new PhoneNumber({ countryCode: dialCode.replace(' ', ''), number })
  expect([isNewNumber({ typed, onFile }), isNewNumber({ typed, onFile: null })]).toEqual([false, true])
})

test.each([
  ['GB', '44', '2079460018', '02079460018'],
  ['MX', '52', '5512345678', '15512345678'],
])('an untouched number of %s is no new one, however it is stored', (countryCode, dialCode, number, stored) => {
  const onFile = new PhoneNumber({ countryCode: dialCode, number: stored })
  expect(isNewNumber({ typed: { countryCode, dialCode, number, isValid: true }, onFile })).toBe(false)
})

test.each([
  ['US', '1', true],
  ['CA', '1', false],
])('half a number under the flag of %s gets text messages: %s', (countryCode, dialCode, getsTexts) => {
  expect(takesTexts({ typed: { countryCode, dialCode, number: '202555', isValid: false } })).toBe(getsTexts)
})
