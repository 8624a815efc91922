import { useState } from 'react'
import { usePage } from '#core/navigation/index.ts'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { State, States } from '#ui/gallery/states.tsx'
import { DateField } from './date-field.tsx'
import { pickMonth } from './month-picker.tsx'

export default function DateFieldStates() {
  const [date, setDate] = useState<DateTime | null>(DateTime.fromJson('1990-03-07'))
  const [month, setMonth] = useState(DateTime.fromJson('2026-03-01'))
  const page = usePage()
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
      <State name="A month">
        <Button
          kind="outlined"
          onClick={async () => {
            const options = {
              title: 'Select Period',
              month,
              earliest: limits.earliest,
              latest: DateTime.local(Date.now()),
            }
            setMonth((await pickMonth(page, options)) ?? month)
          }}
        >
          {formatDateTime(month, 'MMMM yyyy')}
        </Button>
      </State>
    </States>
  )
}
