import info from '@material-symbols/svg-400/rounded/info.svg?raw'
import type { ReactNode } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import style from './message-page.module.css'

interface Props {
  /** An SVG file's text, see `Icon`, or a view such as somebody's picture. */
  icon: ReactNode
  tone?: 'red' | 'orange' | 'grey'
  title: string
  text: string
  /** Comforts those who fear for their money. */
  footnote: string
  /** The ways on: buttons. */
  children: ReactNode
}

/** Why there is no conversation, or no longer one, as a whole page. */
export const MessagePage = ({ icon, tone = 'grey', title, text, footnote, children }: Props) => (
  <section className={style.page}>
    <div className={style.message}>
      <span className={style[tone]}>{typeof icon === 'string' ? <Icon svg={icon} size={60} /> : icon}</span>
      <h1 className={style.title}>{title}</h1>
      <p className={style.text}>{text}</p>
    </div>
    <div className={style.ways}>{children}</div>
    <p className={style.footnote}>
      <Icon svg={info} size={20} />
      {footnote}
    </p>
  </section>
)
