import type { ComponentProps } from 'react'
import { IconButton } from '#ui/controls/icon-button.tsx'
import style from './end-button.module.css'

/** A control at the end of a field. Tapping it leaves the focus, and with it the keyboard, where it is. */
export const EndButton = ({ warns, ...rest }: ComponentProps<typeof IconButton> & { warns?: boolean }) => (
  <IconButton
    {...rest}
    className={style.button}
    data-warns={warns || undefined}
    onPointerDown={(event) => event.preventDefault()}
    onMouseDown={(event) => event.preventDefault()}
  />
)
