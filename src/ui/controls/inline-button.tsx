import type { ComponentProps } from 'react'
import style from './inline-button.module.css'

/** Words of a sentence that do something. */
export const InlineButton = (props: ComponentProps<'button'>) => (
  <button type="button" {...props} className={`${style.button} ${props.className ?? ''}`} />
)
