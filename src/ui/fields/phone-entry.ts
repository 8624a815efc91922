import { dialCodes, smsCountries } from '#data/dial-codes.ts'
import type { PhoneNumber } from '#data/models/phones-and-countries.ts'
import type { PhoneInputValue } from './phone-number-input.tsx'
import { countryOfPhone } from './phone-numbers.ts'
import { digitsOf } from './text-format.ts'

/** A phone number while the customer looks at it or changes it. */
export interface PhoneEntry {
  /** The customer's phone, null for a customer without one, and nothing while that isn't known. */
  readonly onFile?: PhoneNumber | null
  readonly typed?: PhoneInputValue
  /** Why the marketplace doesn't take what was typed. */
  readonly refusal?: string
}

/** Whatever the marketplace had against the number before it was changed no longer counts. */
export const withTyped = ({ onFile }: PhoneEntry, typed: PhoneInputValue): PhoneEntry => ({ onFile, typed })

/** The international number, digits only. */
export const fullNumber = ({ dialCode, number }: Pick<PhoneInputValue, 'dialCode' | 'number'>) =>
  digitsOf(dialCode) + digitsOf(number)

const numberOnFile = ({ onFile }: PhoneEntry) =>
  onFile ? fullNumber({ dialCode: onFile.countryCode ?? '', number: onFile.number ?? '' }) : ''

/** Whether it isn't the phone that the marketplace knows already. */
export const isNewNumber = (entry: PhoneEntry) => !!entry.typed && fullNumber(entry.typed) !== numberOnFile(entry)

/** Whether text messages reach it. Canada shares the dial code, not the service. */
export function takesTexts(entry: PhoneEntry) {
  const { typed } = entry
  const country = countryOfPhone(`+${typed ? fullNumber(typed) : numberOnFile(entry)}`, dialCodes)
  return smsCountries.includes(country?.code ?? typed?.countryCode ?? '')
}
