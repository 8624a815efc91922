import { type CountryCode, parsePhoneNumberFromString } from 'libphonenumber-js/min'
import type { GenericCountry } from './models/countries.ts'

/** Reads a number in any of its spellings. Mexican ones may still have the "1" that mobile phones there once began with. */
function parse(text: string, country?: string) {
  const phone = parsePhoneNumberFromString(text, country as CountryCode)
  const old = phone && /^\+521(\d{10})$/.exec(phone.number)
  return old ? parsePhoneNumberFromString(`+52${old[1]}`) : phone
}

/** The international number, digits only: the same for all spellings of a number. */
export function fullNumber({ dialCode, number }: { readonly dialCode: string; readonly number: string }) {
  const text = `+${dialCode}${number}`
  return (parse(text)?.number ?? text).replace(/\D/g, '')
}

/**
 * The national digits of a valid number: with the digits of the dial code before them, they are the international number.
 * So the zero that many countries dial first within the country is left out.
 */
export function readPhoneNumber(text: string, { code, dialCode }: GenericCountry) {
  const phone = parse(text, code)
  const prefix = `+${dialCode.replace(/\D/g, '')}`
  return phone?.isValid() && phone.number.startsWith(prefix) ? phone.number.slice(prefix.length) : null
}

/** The country of an international number, "+" before it, as far as it is among these. */
export function countryOfPhone(text: string, countries: readonly GenericCountry[]) {
  const phone = parse(text)
  if (!phone) return
  return (
    countries.find(({ code }) => code === phone.country) ??
    countries.find(({ dialCode }) => dialCode === phone.countryCallingCode)
  )
}
