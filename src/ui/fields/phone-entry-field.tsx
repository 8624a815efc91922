import { useScreenState } from '#core/controller/index.ts'
import { services } from '#core/locator/service-locator.ts'
import { useController } from '#core/navigation/index.ts'
import { phoneCountriesController } from '#data/customer/phone-countries-controller.ts'
import type { PhoneEntry } from '#data/customer/phone-entry.ts'
import { registerPhones } from '#data/customer/register-phones.ts'
import { type PhoneInputProps, PhoneNumberInput } from './phone-number-input.tsx'

services.load(registerPhones)

interface Props extends Omit<PhoneInputProps, 'phone' | 'countries' | 'homeCountry'> {
  entry: PhoneEntry
  /** What the screen itself has to say, unless the marketplace has refused the number. */
  errorText?: string
}

/** Where the customer checks or types the number that the marketplace reaches them on. */
export function PhoneEntryField({ entry, errorText, ...rest }: Props) {
  const { countries, homeCountry } = useScreenState(useController(phoneCountriesController))
  return (
    <PhoneNumberInput
      phone={entry.onFile}
      countries={countries}
      homeCountry={homeCountry}
      errorText={entry.refusal ?? errorText}
      {...rest}
    />
  )
}
