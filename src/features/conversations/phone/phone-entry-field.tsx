import { useScreenState } from '#core/controller/index.ts'
import { useController } from '#core/navigation/index.ts'
import { type PhoneInputValue, PhoneNumberInput } from '#ui/fields/phone-number-input.tsx'
import { phoneCountriesController } from './phone-countries-controller.ts'
import type { PhoneEntry } from './phone-entry.ts'

interface Props {
  entry: PhoneEntry
  /** What the screen itself has to say, unless the marketplace has refused the number. */
  errorText?: string
  help?: string
  onChange(value: PhoneInputValue): void
}

/** Where the customer checks or types the number that the marketplace reaches them on. */
export function PhoneEntryField({ entry, errorText, help, onChange }: Props) {
  const { countries, homeCountry } = useScreenState(useController(phoneCountriesController))
  return (
    <PhoneNumberInput
      phone={entry.onFile}
      countries={countries}
      homeCountry={homeCountry}
      errorText={entry.refusal ?? errorText}
      help={help}
      onChange={onChange}
    />
  )
}
