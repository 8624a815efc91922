import arrowDropDown from '@material-symbols/svg-400/rounded/arrow_drop_down.svg?raw'
import { type ReactNode, useId, useRef } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import frameStyle from './field-frame.module.css'
import { FieldFrame, type FrameProps } from './field-frame.tsx'
import style from './select-field.module.css'
import { useValidity, type ValidityProps } from './use-validity.ts'

interface Props extends ValidityProps, Pick<FrameProps, 'label' | 'look'> {
  name?: string
  autoComplete: string
  /** The value and the text of each choice. */
  choices: readonly (readonly [value: string, text: string])[]
  /** Empty while nothing is chosen. */
  value: string
  /** Without it, nothing can be chosen. */
  onChange?(value: string): void
  /** What the closed menu shows. */
  children: ReactNode
}

/** A menu of the phone's own. */
export function SelectField({ name, autoComplete, choices, value, onChange, children, ...rest }: Props) {
  const id = useId()
  const select = useRef<HTMLSelectElement>(null)
  const { complain, frame, props } = useValidity(select, rest)
  return (
    <FieldFrame look="compact" {...rest} {...frame} controlId={id}>
      <span className={style.chosen} aria-hidden>
        {children}
      </span>
      <Icon svg={arrowDropDown} />
      <select
        {...props}
        ref={select}
        id={id}
        className={`${frameStyle.control} ${style.select}`}
        name={name}
        autoComplete={autoComplete}
        value={value}
        disabled={!onChange}
        onChange={(event) => {
          complain()
          onChange?.(event.target.value)
        }}
      >
        {!choices.some(([each]) => each === value) && <option value="" hidden />}
        {choices.map(([each, text]) => (
          <option key={each} value={each}>
            {text}
          </option>
        ))}
      </select>
    </FieldFrame>
  )
}
