import {
  AsYouType,
  type CountryCode,
  parsePhoneNumberFromString,
  validatePhoneNumberLength,
} from 'libphonenumber-js/min'
import type { GenericCountry } from '#data/models/countries.ts'
import { digitsOf, keeping, placeAfter, rewriteDigits, type TextFormat } from './text-format.ts'

/** Groups national digits, or the first of them, the way that their country does. */
function formatPhoneNumber(digits: string, dialCode: string) {
  const [callingCode = '', areaCode = ''] = dialCode.split(' ')
  // Some begin with what the dial code says already.
  const prefix = callingCode === '1' && digits.startsWith('1') ? '' : callingCode
  const area = digits.startsWith(areaCode) ? '' : areaCode
  const international = new AsYouType().input(`+${prefix}${area}${digits}`)
  const national = international.slice(placeAfter(international, prefix.length + area.length)).replace(/^[+ ]+/, '')
  return callingCode === '1' ? national.replaceAll(' ', '-') : national
}

/** Such as "+1 202-555-0101". */
export const displayPhone = (digits: string, dialCode: string) => `+${dialCode} ${formatPhoneNumber(digits, dialCode)}`

/**
 * The national digits of a valid number: with the digits of the dial code before them, they are the international number.
 * So the zero that many countries dial first within the country is left out.
 */
export function readPhoneNumber(text: string, { code, dialCode }: GenericCountry) {
  const phone = parsePhoneNumberFromString(text, code as CountryCode)
  const prefix = `+${digitsOf(dialCode)}`
  return phone?.isValid() && phone.number.startsWith(prefix) ? phone.number.slice(prefix.length) : null
}

/** The country of an international number, "+" before it, as far as it is among these. */
export function countryOfPhone(text: string, countries: readonly GenericCountry[]) {
  const phone = parsePhoneNumberFromString(text)
  if (!phone) return
  return (
    countries.find(({ code }) => code === phone.country) ??
    countries.find(({ dialCode }) => dialCode === phone.countryCallingCode)
  )
}

const international = keeping(/[+\d\s()-]/, 24)

export const phoneFormat =
  (country: GenericCountry): TextFormat =>
  (edit, textBefore) => {
    const { text, deletes } = edit
    if (text.startsWith('+')) return international(edit, textBefore)
    const write = (digits: string) => formatPhoneNumber(digits, country.dialCode)
    if (text.length > textBefore.length + 1) {
      const pasted = readPhoneNumber(text, country)
      if (pasted) return { text: write(pasted), caret: write(pasted).length }
    } else if (!deletes && validatePhoneNumberLength(text, country.code as CountryCode) === 'TOO_LONG') return null
    return rewriteDigits(edit, textBefore, write)
  }
