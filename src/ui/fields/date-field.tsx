import calendar from '@material-symbols/svg-400/rounded/calendar_month.svg?raw'
import { useId } from 'react'
import { formatDateTime } from '#core/values/format-date-time.ts'
import { Icon } from '#ui/controls/icon.tsx'
import { DateButton, type DateChoice } from './date-button.tsx'
import style from './date-field.module.css'
import { FieldFrame } from './field-frame.tsx'

interface Props extends DateChoice {
  label: string
  /** Stands below the field, such as who may choose which date. */
  help?: string
}

/** A date, shown like "Mar 07, 1990" and picked with the phone's own picker. */
export function DateField({ label, help, ...choice }: Props) {
  const id = useId()
  const text = choice.date && formatDateTime(choice.date, 'MMM dd, yyyy')
  return (
    <FieldFrame look="thin" label={label} floats help={help} messageId={`${id}help`} controlId={id}>
      <DateButton
        {...choice}
        className={style.date}
        id={id}
        // The field's label alone would hide the date from screen readers.
        aria-label={text ? `${label}: ${text}` : label}
        aria-describedby={help && `${id}help`}
      >
        <span>{text}</span>
        <Icon svg={calendar} />
      </DateButton>
    </FieldFrame>
  )
}
