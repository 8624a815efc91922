import { expect, test } from 'vitest'
import { Country, CountryLookup } from './countries.ts'
import { AddPhoneError, PhoneNumber, UserPhones } from './phones.ts'
import { testRoundTrips } from './test-round-trip.ts'

const phone = {
  id: 7,
  phoneId: 70,
  userId: 1042,
  phoneType: 4,
  isSmsNotificationEnabled: true,
  isPromotionalSmsEnabled: false,
  isPrimary: true,
  isNumberValid: null,
  isUSNumber: true,
  number: '2025550143',
  extension: null,
  countryCode: '1',
}

testRoundTrips({
  phones: [UserPhones, { userPhone: [phone] }],
  'no phones': [UserPhones, { userPhone: null }],
  'a refused phone': [AddPhoneError, { errors: { number: ['Too short'] }, isValid: false, userPhone: phone }],
  'a country': [
    Country,
    {
      code: 'CA',
      name: 'Canada',
      dial_code: '1',
      stateLabel: 'Province',
      postalCodeLabel: 'Postal code',
      states: [{ code: 'ON', name: 'Ontario' }],
    },
  ],
})

test('a phone has a text form of its own', () => {
  expect(String(new PhoneNumber({ id: 7, number: '2025550143' }))).toBe(
    'PhoneNumber:number:2025550143,id:7,phoneId:null,userId:null,phoneType:null,isSMS:null',
  )
})

test('a look-up of the country that failed can be read too', () => {
  expect(CountryLookup.fromJson({ status: 'fail', message: 'private range' }).countryCode).toBeNull()
})
