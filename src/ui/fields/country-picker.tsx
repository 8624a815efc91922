import { useState } from 'react'
import { phone } from '#core/platform/index.ts'
import type { GenericCountry } from '#data/models/countries.ts'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import style from './country-picker.module.css'
import { Flag } from './flag.tsx'
import { SearchField } from './search-field.tsx'

interface Props {
  countries: readonly GenericCountry[]
  onClose(chosen?: GenericCountry): void
}

/** The page from which the customer picks the country of a phone number. */
export function CountryPicker({ countries, onClose }: Props) {
  const [query, setQuery] = useState('')
  const found = findCountries(countries, query)
  const choose = (country: GenericCountry) => {
    phone.haptics.impact('medium')
    onClose(country)
  }
  return (
    <div className={style.picker}>
      <AppTopBar title="Countries" onBack={() => onClose()} />
      <div className={style.search}>
        <SearchField label="Search country" onChange={setQuery} />
      </div>
      {found.length ? (
        <ul className={style.countries}>
          {found.map((country) => (
            <li key={country.code}>
              <button type="button" onClick={() => choose(country)}>
                <Flag country={country.code} />
                <span>{country.name}</span>
                <span>+{country.dialCode}</span>
              </button>
            </li>
          ))}
        </ul>
      ) : (
        <p className={style.none}>No Matching Countries</p>
      )}
    </div>
  )
}

/** Those of which a word begins with the query, whatever its case and accents. */
export function findCountries(countries: readonly GenericCountry[], query: string) {
  const start = ` ${plain(query.trim())}`
  return countries.filter(({ name }) => ` ${plain(name)}`.includes(start))
}

const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()
