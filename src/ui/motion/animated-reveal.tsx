import type { ReactNode } from 'react'
import style from './animated-reveal.module.css'

interface Props {
  isVisible: boolean
  children: ReactNode
}

/** Opens and closes over its content. */
export const AnimatedReveal = ({ isVisible, children }: Props) => (
  <div className={style.reveal} data-visible={isVisible} inert={!isVisible}>
    <div>{children}</div>
  </div>
)
