import type { ReactNode } from 'react'
import style from './states.module.css'

/** Lies around the states of one piece. */
export const States = ({ children }: { children: ReactNode }) => <div className={style.states}>{children}</div>

interface Props {
  name: string
  /** Reaches from edge to edge, as on a page. */
  isFull?: boolean
  children: ReactNode
}

export const State = ({ name, isFull, children }: Props) => (
  <section className={style.state} data-full={isFull}>
    <h2>{name}</h2>
    {children}
  </section>
)
