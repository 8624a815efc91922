import type { ReactNode } from 'react'
import style from './ribbon.module.css'

/** A strip with a notch at its end, for one line of text. */
export const Ribbon = ({ children }: { children: ReactNode }) => (
  <span className={style.ribbon}>
    <span>{children}</span>
  </span>
)
