import type { ReactNode } from 'react'
import style from './field-frame.module.css'

export interface FrameProps {
  label: string
  /** Stands before the text; the label then always floats. */
  start?: ReactNode
  /** The control at the end of the field. */
  end?: ReactNode
  /** A thick outline, a thin one, or a low field with small text for long forms. */
  look?: 'regular' | 'thin' | 'compact'
  dense?: boolean
  /** White, for grounds that aren't. */
  filled?: boolean
  /** Colours the field as an invalid one even without a message. */
  isValid?: boolean
  /** Room kept free below the field for its message, so that one that appears doesn't move the button being tapped. */
  messageLines?: 0 | 1 | 2
}

/** What all fields have in common: an outline with the label in it, and the message below. */
export function FieldFrame({
  label,
  start,
  end,
  look = 'regular',
  dense,
  filled,
  messageLines = 1,
  floats = !!start,
  message,
  help,
  messageId,
  count,
  controlId,
  isValid = true,
  children,
}: FrameProps & {
  /** The label keeps its place in the outline, also while the field is empty. */
  floats?: boolean
  message?: string
  /** Stands in for a message. */
  help?: string
  messageId?: string
  /** Stands at the end below the field, such as "12/16". */
  count?: string
  controlId: string
  children: ReactNode
}) {
  return (
    <div
      className={style.field}
      data-invalid={!!message || !isValid || undefined}
      data-look={look}
      data-dense={dense || undefined}
      data-filled={filled || undefined}
      data-floats={floats || undefined}
      data-lines={messageLines}
    >
      <div className={style.box}>
        {start && <span className={style.start}>{start}</span>}
        {children}
        <label className={style.label} htmlFor={controlId}>
          {label}
        </label>
        {end}
        <fieldset className={style.outline} aria-hidden>
          <legend>{label}</legend>
        </fieldset>
      </div>
      <div className={style.below}>
        <p id={messageId} className={style.message} aria-live="polite">
          {message || help}
        </p>
        {count && <span>{count}</span>}
      </div>
    </div>
  )
}
