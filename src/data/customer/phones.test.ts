import { beforeEach, expect, test } from 'vitest'
import { TestMarketplace } from '#core/network/test-marketplace.ts'
import { Countries } from '#data/customer/countries.ts'
import { PhoneRefusedError, Phones } from '#data/customer/phones.ts'
import { StoredUser } from '#data/customer/stored-user.ts'
import { PhoneNumber } from '#data/models/phones.ts'

let market: TestMarketplace
let phones: Phones

beforeEach(() => {
  market = new TestMarketplace()
  phones = new Phones(market.api, market.store, new StoredUser(market.store), () => {})
})

test('the primary phone is the one added last as such', async () => {
  expect(await phones.fetchPrimaryPhone()).toBeNull()
  await market.signIn('olivia@example.com')
  expect(await phones.fetchPrimaryPhone()).toBeNull()
  await phones.savePrimaryPhone(new PhoneNumber({ countryCode: '1', number: '2025550111' }), 'CA')
  expect(await phones.countryForAnalytics()).toBe('CA')
  await phones.savePrimaryPhone(new PhoneNumber({ countryCode: '52', number: '+5215512345678' }))
  expect(await phones.fetchPrimaryPhone()).toMatchObject({ countryCode: '52', number: '5512345678' })
})

test('the marketplace says what it has against a number', async () => {
  await market.signIn()
  const wrong = phones.savePrimaryPhone(new PhoneNumber({ countryCode: '1', number: '12' }))
  await expect(wrong).rejects.toMatchObject({ reason: 'This phone number is not in service.' })
  market.control.disturb('POST /api/users/*/phones', { answer: 500 })
  const failed = phones.savePrimaryPhone(new PhoneNumber({ countryCode: '1', number: '2025550111' }))
  await expect(failed).rejects.not.toBeInstanceOf(PhoneRefusedError)
  market.control.disturb('POST /api/users/*/phones', { answer: 'garbage' })
  const garbled = phones.savePrimaryPhone(new PhoneNumber({ countryCode: '1', number: '2025550111' }))
  await expect(garbled).rejects.toMatchObject({ code: 200 })
})

test("each customer's phone keeps its country", async () => {
  await market.signIn()
  await phones.savePhoneCountryCode('PR')
  await market.signIn('olivia@example.com')
  expect(await phones.readPhoneCountryCode()).toBeUndefined()
  await phones.savePhoneCountryCode('CA')
  await market.signIn()
  expect(await phones.countryForAnalytics()).toBe('PR')
})

test('countries come from the marketplace, or else from the app', async () => {
  const countries = new Countries(market.api, market.api)
  expect((await countries.phoneCountries()).slice(0, 3)).toMatchObject([{ code: 'US' }, { code: 'CA' }, { code: 'GB' }])
  market.control.isOffline = true
  expect((await countries.phoneCountries())[0]).toMatchObject({ code: 'AF' })
})
