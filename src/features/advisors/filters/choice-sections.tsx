import arrowDown from '@material-symbols/svg-400/rounded/keyboard_arrow_down.svg?raw'
import arrowUp from '@material-symbols/svg-400/rounded/keyboard_arrow_up.svg?raw'
import { type ReactNode, useId, useState } from 'react'
import { CheckRow, RadioRow } from '#ui/controls/choice-rows.tsx'
import { Icon } from '#ui/controls/icon.tsx'
import style from './choice-sections.module.css'

interface Option<Value> {
  readonly value: Value
  readonly label: string
}

interface OneProps<Value> {
  title: string
  /** As large as that of a part with several sections. */
  hasLargeTitle?: boolean
  options: readonly Option<Value>[]
  isChosen(value: Value): boolean
  onChoose(value: Value): void
  children?: ReactNode
}

/** One of several. */
export function ChooseOne<Value>({ title, hasLargeTitle, options, isChosen, onChoose, children }: OneProps<Value>) {
  const name = useId()
  return (
    <fieldset>
      <legend className={hasLargeTitle ? style.largeTitle : style.title}>{title}</legend>
      {options.map(({ value, label }) => (
        <RadioRow key={label} name={name} checked={isChosen(value)} onChange={() => onChoose(value)}>
          {label}
        </RadioRow>
      ))}
      {children}
    </fieldset>
  )
}

interface ManyProps<Value> {
  title: string
  options: readonly Option<Value>[]
  chosen: ReadonlySet<Value>
  /** Chosen by the topic itself. */
  fixed?: Value
  onToggle(value: Value): void
  onExpand(isExpanded: boolean): void
}

const shownAtFirst = 4

/** As many as the customer likes. */
export function ChooseMany<Value>({ title, options, chosen, fixed, onToggle, onExpand }: ManyProps<Value>) {
  const [isExpanded, setExpanded] = useState(false)
  const toggle = () => {
    onExpand(!isExpanded)
    setExpanded(!isExpanded)
  }
  return (
    <fieldset>
      <legend className={style.title}>{title}</legend>
      {options.slice(0, isExpanded ? undefined : shownAtFirst).map(({ value, label }, index) => (
        <CheckRow
          key={label}
          // What comes with "Show more" takes the button's place, and moves it out of sight.
          autoFocus={index === shownAtFirst}
          checked={value === fixed || chosen.has(value)}
          disabled={value === fixed}
          onChange={() => onToggle(value)}
        >
          {label}
        </CheckRow>
      ))}
      {options.length > shownAtFirst && (
        <button type="button" className={style.more} aria-expanded={isExpanded} onClick={toggle}>
          <Icon svg={isExpanded ? arrowUp : arrowDown} />
          {isExpanded ? 'Show less' : 'Show more'}
        </button>
      )}
    </fieldset>
  )
}
