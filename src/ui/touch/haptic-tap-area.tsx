import type { ComponentProps } from 'react'
import { phone } from '#core/platform/index.ts'
import style from './haptic-tap-area.module.css'

/** A button without a look of its own, whose taps can be felt. */
export const HapticTapArea = ({ onClick, className = '', ...rest }: ComponentProps<'button'>) => (
  <button
    type="button"
    {...rest}
    className={`${style.area} ${className}`}
    onClick={(event) => {
      phone.haptics.impact('light')
      onClick?.(event)
    }}
  />
)
