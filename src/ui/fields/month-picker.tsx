import chevronLeft from '@material-symbols/svg-400/rounded/chevron_left.svg?raw'
import chevronRight from '@material-symbols/svg-400/rounded/chevron_right.svg?raw'
import { useState } from 'react'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { DateTime } from '#core/values/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { ChoiceChips } from '#ui/controls/chips.tsx'
import { IconButton } from '#ui/controls/icon-button.tsx'
import { DialogActions, DialogTitle } from '#ui/dialogs/dialog-parts.tsx'
import { type DialogOwner, openDialog } from '#ui/dialogs/index.ts'
import style from './month-picker.module.css'

interface Options {
  title: string
  /** The month that is marked at first. */
  month: DateTime
  earliest: DateTime
  latest: DateTime
}

/** Answers with the first day of the marked month, and with nothing for "Cancel". */
export const pickMonth = (owner: DialogOwner, options: Options) =>
  openDialog<DateTime>(owner, (close) => <MonthPicker {...options} onClose={close} />)

/** Counts the months, so that they can be compared. */
const countOf = (date: DateTime) => {
  const day = new Date(date.fields)
  return day.getUTCFullYear() * 12 + day.getUTCMonth()
}
const firstDayOf = (month: number) => new DateTime(Date.UTC(Math.floor(month / 12), month % 12))

function MonthPicker({ title, month, earliest, latest, onClose }: Options & { onClose(month?: DateTime): void }) {
  const [chosen, choose] = useState(countOf(month))
  const [year, setYear] = useState(Math.floor(countOf(month) / 12))
  const [first, last] = [countOf(earliest), countOf(latest)]
  const months = Array.from({ length: 12 }, (_, i) => year * 12 + i).filter((each) => each >= first && each <= last)
  return (
    <>
      <DialogTitle>{title}</DialogTitle>
      <div className={style.year}>
        <IconButton
          icon={chevronLeft}
          label="Previous Year"
          disabled={year * 12 <= first}
          onClick={() => setYear(year - 1)}
        />
        <span aria-live="polite">{year}</span>
        <IconButton
          icon={chevronRight}
          label="Next Year"
          disabled={year * 12 + 11 >= last}
          onClick={() => setYear(year + 1)}
        />
      </div>
      <div className={style.months}>
        <ChoiceChips
          label="Month"
          options={months.map((each) => ({ value: each, label: formatDateTime(firstDayOf(each), 'MMM-yyyy') }))}
          value={chosen}
          onChoose={choose}
        />
      </div>
      <DialogActions>
        <Button kind="text" onClick={() => onClose()}>
          Cancel
        </Button>
        <Button onClick={() => onClose(firstDayOf(chosen))}>Ok</Button>
      </DialogActions>
    </>
  )
}
