import { AsYouType, type CountryCode, validatePhoneNumberLength } from 'libphonenumber-js/min'
import type { GenericCountry } from '#data/models/countries.ts'
import { readPhoneNumber } from '#data/phone-numbers.ts'
import { keeping, placeAfter, rewriteDigits, type TextFormat } from './text-format.ts'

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
