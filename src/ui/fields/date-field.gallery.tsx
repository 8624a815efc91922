import { useState } from 'react'
import { DateTime } from '#core/values/index.ts'
import { State, States } from '#ui/gallery/states.tsx'
import { DateField } from './date-field.tsx'

export default function DateFieldStates() {
  const [date, setDate] = useState<DateTime | null>(DateTime.fromJson('1990-03-07'))
  const limits = { earliest: DateTime.fromJson('1900-01-01'), latest: DateTime.fromJson('2008-12-31') }
  return (
    <States>
      <State name="With a date">
        <DateField
          label="Date of Birth"
          help="You should be at least eighteen (18) years old"
          {...limits}
          date={date}
          onPick={setDate}
        />
      </State>
      <State name="Empty">
        <DateField label="Date of Birth" onPick={setDate} />
      </State>
    </States>
  )
}
