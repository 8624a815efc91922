import type { ComponentProps } from 'react'
import { Icon } from './icon.tsx'
import style from './icon-button.module.css'

interface Props extends ComponentProps<'button'> {
  /** An SVG file's text, see `Icon`. */
  icon: string
  label: string
  size?: number
}

/** Disabled it does nothing, yet keeps the focus. */
export const IconButton = ({ icon, label, size, className = '', disabled, onClick, ...rest }: Props) => (
  <button
    type="button"
    aria-label={label}
    {...rest}
    className={`${style.button} ${className}`}
    aria-disabled={disabled}
    onClick={disabled ? undefined : onClick}
  >
    <Icon svg={icon} size={size} />
  </button>
)
