import cancel from '@material-symbols/svg-400/rounded/cancel-fill.svg?raw'
import { type ReactNode, useId } from 'react'
import style from './chips.module.css'
import { Icon } from './icon.tsx'

interface ChoiceProps<Value> {
  /** What is chosen, for screen readers. */
  label: string
  options: readonly { value: Value; label: string }[]
  /** Nothing while none is chosen. */
  value: Value | undefined
  onChoose(value: Value): void
}

/** A few short choices side by side. */
export function ChoiceChips<Value>({ label, options, value, onChoose }: ChoiceProps<Value>) {
  const name = useId()
  return (
    <div className={style.choices} role="radiogroup" aria-label={label}>
      {options.map((option) => (
        <label key={option.label} className={style.choice}>
          <input type="radio" name={name} checked={option.value === value} onChange={() => onChoose(option.value)} />
          {option.label}
        </label>
      ))}
    </div>
  )
}

/** Something that was chosen elsewhere and can be taken away here. */
export const RemovableChip = ({ label, onRemove }: { label: string; onRemove(): void }) => (
  <span className={style.removable}>
    {label}
    <button type="button" aria-label={`Remove ${label}`} onClick={onRemove}>
      <Icon svg={cancel} size={16} />
    </button>
  </span>
)

/** A short mark, to read only. */
export const LabelChip = ({ children }: { children: ReactNode }) => <span className={style.label}>{children}</span>

interface InfoProps {
  text: string
  /** Follows the text, struck through. */
  struckText?: string
  /** A colour of the theme. */
  color: string
}

/** A short mark that can be read above a picture or a video. */
export const InfoChip = ({ text, struckText, color }: InfoProps) => (
  <span className={style.info} style={{ background: color }}>
    <span>{text}</span>
    {struckText && <s>{struckText}</s>}
  </span>
)
