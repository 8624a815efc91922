import { useState } from 'react'
import { dialCodes } from '#data/dial-codes.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { CountryPicker } from './country-picker.tsx'
import { SearchField } from './search-field.tsx'

export default function SearchFieldStates() {
  const [log, setLog] = useState('')
  return (
    <States>
      <State name="Search" isFull>
        <div style={{ display: 'grid', gap: 8, paddingInline: 16 }}>
          <SearchField label="Search for Advisors" onSearch={setLog} onClear={() => setLog('cleared')} />
          <SearchField label="Search for Advisors" initialText="Love" />
          <output>{log}</output>
        </div>
      </State>
      <State name="Countries" isFull>
        <div style={{ blockSize: 480 }}>
          <CountryPicker countries={dialCodes} onClose={(country) => setLog(country?.name ?? 'closed')} />
        </div>
      </State>
    </States>
  )
}
