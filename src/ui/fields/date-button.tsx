import { type ComponentProps, useRef } from 'react'
import { DateTime } from '#core/values/index.ts'
import style from './date-button.module.css'

export interface DateChoice {
  date?: DateTime | null
  earliest?: DateTime
  latest?: DateTime
  /** Hears nothing when the customer cleared the date. */
  onPick(date: DateTime | null): void
}

/** Opens the phone's own date picker. What it shows is up to whoever uses it. */
export function DateButton({
  date,
  earliest,
  latest,
  onPick,
  className = '',
  ...rest
}: DateChoice & Omit<ComponentProps<'button'>, 'onClick' | 'type'>) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <span className={`${style.place} ${className}`}>
      <button {...rest} type="button" className={style.button} onClick={() => input.current!.showPicker()} />
      <input
        ref={input}
        className={style.picker}
        type="date"
        tabIndex={-1}
        aria-hidden
        value={toDay(date)}
        min={toDay(earliest)}
        max={toDay(latest)}
        onChange={({ target: { value, validity } }) => {
          // Not every phone's picker keeps to the limits.
          if (validity.valid) onPick(value ? DateTime.fromJson(value) : null)
        }}
      />
    </span>
  )
}

const toDay = (date?: DateTime | null) => date?.toJson().slice(0, 10) ?? ''
