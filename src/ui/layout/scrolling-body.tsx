import type { ReactNode } from 'react'
import style from './scrolling-body.module.css'

interface Props {
  children: ReactNode
  /** Stays in sight below what scrolls. */
  bottom: ReactNode
}

/** What scrolls takes all the height that the bottom part leaves, also above the keyboard. */
export const ScrollingBody = ({ children, bottom }: Props) => (
  <div className={style.body}>
    <div className={style.scroller}>{children}</div>
    <div className={style.bottom}>{bottom}</div>
  </div>
)
