import { AsYouType, type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min'
import type { PhoneCountry } from './dial-codes.ts'
import { digitsOf, placeAfter } from './text-format.ts'

/** Groups national digits, or the first of them, the way that their country does. */
export function formatPhoneNumber(text: string, dialCode: string) {
  const digits = digitsOf(text)
  const [callingCode = '', areaCode = ''] = dialCode.split(' ')
  const prefix = callingCode + (digits.startsWith(areaCode) ? '' : areaCode)
  const international = new AsYouType().input(`+${prefix}${digits}`)
  const national = international.slice(placeAfter(international, prefix.length)).trimStart()
  return callingCode === '1' ? national.replaceAll(' ', '-') : national
}

/**
 * The national digits of a valid number: with the digits of the dial code before them, they are the international number.
 * So the zero that many countries dial first within the country is left out.
 */
export function readPhoneNumber(text: string, { code, dialCode }: PhoneCountry) {
  const phone = parsePhoneNumberFromString(text, code as CountryCode)
  const prefix = `+${digitsOf(dialCode)}`
  return phone?.isValid() && phone.number.startsWith(prefix) ? phone.number.slice(prefix.length) : null
}

/** The country of an international number that begins with "+", as far as it is among these. */
export function countryOfPhone(text: string, countries: readonly PhoneCountry[]) {
  const phone = parsePhoneNumberFromString(text)
  if (!phone) return
  return (
    countries.find(({ code }) => code === phone.country) ??
    countries.find(({ dialCode }) => dialCode === phone.countryCallingCode)
  )
}
