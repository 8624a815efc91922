import { Flag } from './flag.tsx'
import { SelectField } from './select-field.tsx'

interface Country {
  readonly code?: string | null
  readonly name?: string | null
}

interface Props {
  countries: readonly Country[]
  selectedCode?: string | null
  /** Without it, the menu is disabled. */
  onChange?(code: string): void
}

/** The countries that a card or an address can come from. Closed, it shows flag and code; its list has the names. */
export function CountrySelectField({ countries, selectedCode, onChange }: Props) {
  const code = selectedCode?.toUpperCase()
  const chosen = countries.find((country) => country.code === code)?.code ?? ''
  return (
    <SelectField
      label="Country"
      name="country"
      autoComplete="country"
      choices={countries.flatMap(({ code, name }) => (code ? [[code, name ?? code] as const] : []))}
      value={chosen}
      onChange={onChange}
      validate={(value) => (value ? null : 'Please select a country')}
    >
      {chosen && (
        <>
          <Flag country={chosen} />
          <span>{chosen}</span>
        </>
      )}
    </SelectField>
  )
}
