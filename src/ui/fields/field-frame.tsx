import type { ReactNode } from 'react'
import styles from './field-frame.module.css'

export interface FrameProps {
  label: string
  /** Stands before the text; the label then always floats. */
  start?: ReactNode
  /** The control at the end of the field. */
  end?: ReactNode
  /** A lower field, for forms that are long. */
  dense?: boolean
  isThin?: boolean
  /** White, for grounds that aren't. */
  filled?: boolean
  /** Stands at the end below the field, such as "12/16". */
  counter?: string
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
  dense,
  isThin,
  filled,
  messageLines = 1,
  message,
  messageId,
  counter,
  controlId,
  isValid = true,
  children,
}: FrameProps & {
  message?: string
  messageId?: string
  controlId: string
  children: ReactNode
}) {
  return (
    <div
      className={styles.field}
      data-invalid={!!message || !isValid || undefined}
      data-dense={dense || undefined}
      data-thin={isThin || undefined}
      data-filled={filled || undefined}
      data-started={!!start || undefined}
      data-lines={messageLines}
    >
      <div className={styles.box}>
        {start}
        {children}
        <label className={styles.label} htmlFor={controlId}>
          {label}
        </label>
        {end}
        <fieldset className={styles.outline} aria-hidden>
          <legend>{label}</legend>
        </fieldset>
      </div>
      <div className={styles.below}>
        <p id={messageId} className={styles.message} aria-live="polite">
          {message}
        </p>
        {counter && <span className={styles.counter}>{counter}</span>}
      </div>
    </div>
  )
}
