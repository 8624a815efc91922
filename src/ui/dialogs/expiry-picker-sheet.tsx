import { useId, useState } from 'react'
import { TapThrottle } from '#core/timing/index.ts'
import { Button } from '#ui/controls/button.tsx'
import { RadioRow } from '#ui/controls/choice-rows.tsx'
import { AppTopBar } from '#ui/layout/app-top-bar.tsx'
import style from './expiry-picker-sheet.module.css'

const day = 24
const choices = [1, 2, 3, 4, 6, 8, 12, day, 2 * day, 3 * day, 7 * day, 30 * day]

function nameOf(hours: number) {
  if (hours <= day) return hours === 1 ? '1 hour' : `${hours} hours`
  return { 7: '1 week', 30: '1 month' }[hours / day] ?? `${hours / day} days`
}

interface Props {
  isLoading: boolean
  onApply(hours: number): void
  onClose(): void
}

/** Lets the customer choose how long a request stays open. Opened with `openFullScreenDialog`. */
export function ExpiryPickerSheet({ isLoading, onApply, onClose }: Props) {
  const [selected, select] = useState(day)
  const [throttle] = useState(() => new TapThrottle())
  const name = useId()
  return (
    <div className={style.sheet}>
      <AppTopBar
        title="Expiration Time"
        onBack={onClose}
        actions={
          <Button kind="text" disabled={isLoading} onClick={() => throttle.run(() => onApply(selected))}>
            Apply
          </Button>
        }
      />
      <div className={style.choices} role="radiogroup" aria-label="Expiration Time">
        {choices.map((hours) => (
          <RadioRow key={hours} name={name} checked={hours === selected} onChange={() => select(hours)}>
            {nameOf(hours)}
          </RadioRow>
        ))}
      </div>
    </div>
  )
}
