import { dialCodes, smsCountries } from '#data/dial-codes.ts'
import { PhoneNumber } from '#data/models/phones.ts'
import { countryOfPhone, fullNumber } from '#data/phone-numbers.ts'
import { PhoneRefusedError, type Phones } from './phones.ts'

type PhoneInputError = 'invalidCountryCode' | 'invalidPhoneNumber'

/** What a field for phone numbers says of its text. */
export interface PhoneInputValue {
  /** The national digits. Those of a valid number make up the international one with the dial code's before them. */
  readonly number: string
  readonly countryCode: string
  readonly dialCode: string
  readonly isValid: boolean
  /** Why it isn't valid. While the customer is still typing a number, nothing is wrong with it yet. */
  readonly error?: PhoneInputError
}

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

const numberOnFile = ({ onFile }: PhoneEntry) =>
  onFile ? fullNumber({ dialCode: onFile.countryCode ?? '1', number: onFile.number ?? '' }) : ''

/** Whether it isn't the phone that the marketplace knows already. */
export const isNewNumber = (entry: PhoneEntry) => !!entry.typed && fullNumber(entry.typed) !== numberOnFile(entry)

/**
 * Whether text messages reach it. Canada shares the dial code, not the service: only the whole number tells them apart, and
 * until it is typed the chosen country counts.
 */
export function takesTexts(entry: PhoneEntry) {
  const { typed } = entry
  const number = typed ? fullNumber(typed) : numberOnFile(entry)
  const country = typed?.isValid === false ? undefined : countryOfPhone(`+${number}`, dialCodes)
  return smsCountries.includes(country?.code ?? typed?.countryCode ?? '')
}

/**
 * Saves the number that was typed, and whether the customer wants text messages on it, if they can reach it at all. A
 * refused one comes back with the reason; any other failure is thrown.
 */
export async function savePhoneEntry(
  phones: Pick<Phones, 'savePrimaryPhone'>,
  entry: PhoneEntry,
  { wantsTexts, phoneType }: { wantsTexts: boolean; phoneType?: number },
): Promise<PhoneEntry> {
  const { number, dialCode, countryCode } = entry.typed!
  const isUSNumber = takesTexts(entry)
  const onFile = new PhoneNumber({
    phoneType,
    isSmsNotificationEnabled: wantsTexts && isUSNumber,
    isPrimary: true,
    isUSNumber,
    number,
    countryCode: dialCode,
  })
  try {
    await phones.savePrimaryPhone(onFile, countryCode)
    return { typed: entry.typed, onFile }
  } catch (error) {
    if (!(error instanceof PhoneRefusedError)) throw error
    return { ...entry, refusal: error.reason }
  }
}
