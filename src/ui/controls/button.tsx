import type { ComponentProps, MouseEvent } from 'react'
import style from './button.module.css'
import { Icon } from './icon.tsx'
import { ProgressRing } from './progress-ring.tsx'

interface Props extends ComponentProps<'button'> {
  kind?: 'filled' | 'outlined' | 'text'
  /** An SVG file's text, see `Icon`. */
  icon?: string
  /** A ring stands in for the label, and taps do nothing. */
  isBusy?: boolean
  /** As wide as the app's main actions: nine tenths of the screen. */
  isWide?: boolean
}

/** The app's one button. Disabled or busy it does nothing, yet keeps the focus and can still be found. */
export function Button({ kind = 'filled', icon, isBusy, isWide, disabled, onClick, children, ...rest }: Props) {
  const isDead = disabled || isBusy
  const press = (event: MouseEvent<HTMLButtonElement>) => {
    // This also keeps a submit button from sending its form.
    if (isDead) event.preventDefault()
    else onClick?.(event)
  }
  return (
    <button
      type="button"
      {...rest}
      className={`${style.button} ${style[kind]} ${rest.className ?? ''}`}
      data-wide={isWide}
      data-busy={isBusy}
      aria-disabled={isDead}
      aria-busy={isBusy}
      onClick={press}
    >
      {icon && <Icon svg={icon} size={16} />}
      <span>{children}</span>
      {isBusy && <ProgressRing size={20} />}
    </button>
  )
}
