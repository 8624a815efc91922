import { useRef, useState } from 'react'
import { TextField } from '#ui/fields/text-field.tsx'
import { digitsAnew } from '#ui/fields/text-format.ts'
import type { FieldHandle } from '#ui/fields/use-text.ts'
import { type BirthDateEntry, validateBirthDate } from './birth-date-entry.ts'
import style from './details-form.module.css'

interface Props {
  label: string
  entry: BirthDateEntry
  /** The customer wanted to go on without the rest of the date. */
  isMissingPart: boolean
  onChange(entry: BirthDateEntry): void
}

const fields = [
  { name: 'month', hint: 'MM', length: 2, format: digitsAnew(2), autoComplete: 'bday-month' },
  { name: 'day', hint: 'DD', length: 2, format: digitsAnew(2), autoComplete: 'bday-day' },
  { name: 'year', hint: 'YYYY', length: 4, format: digitsAnew(4), autoComplete: 'bday-year' },
] as const

/** A date in three fields. A full one leads to the next. */
export function BirthDateFields({ label, entry, isMissingPart, onChange }: Props) {
  const handles = useRef<(FieldHandle | null)[]>([])
  const [first] = useState(entry)
  const [focused, setFocused] = useState<keyof BirthDateEntry>()
  const messages = validateBirthDate(entry)
  const message =
    (focused && messages[focused]) ??
    messages.month ??
    messages.day ??
    messages.year ??
    (isMissingPart ? 'Please enter the whole date' : undefined)

  const type = (place: number, text: string) => {
    const { name, length } = fields[place]!
    onChange({ ...entry, [name]: text })
    if (text.length < length) return
    if (place < 2) handles.current[place + 1]?.focus()
    else (document.activeElement as HTMLElement | null)?.blur()
  }
  return (
    <fieldset className={style.date}>
      <legend>{label}</legend>
      {fields.map(({ name, hint, format, autoComplete }, place) => (
        <TextField
          key={name}
          ref={(handle) => {
            handles.current[place] = handle
          }}
          label={hint}
          initialText={first[name]}
          format={format}
          filled
          isSecret
          isValid={!messages[name]}
          messageLines={0}
          input={{ inputMode: 'numeric', autoComplete }}
          onChange={(text) => type(place, text)}
          onEnter={() => setFocused(name)}
        />
      ))}
      <p className={style.message} role="alert">
        {message}
      </p>
    </fieldset>
  )
}
