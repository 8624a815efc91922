import type { ReactNode } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import style from './tip-list.module.css'

interface Tip {
  /** An SVG file's text, see `Icon`. */
  readonly icon: string
  readonly title: string
  readonly text: ReactNode
}

/** How something works, or is done well. */
export const TipList = ({ tips }: { tips: readonly Tip[] }) => (
  <ul className={style.tips}>
    {tips.map(({ icon, title, text }) => (
      <li key={title} className={style.tip}>
        <Icon svg={icon} />
        <div>
          <h2>{title}</h2>
          <p>{text}</p>
        </div>
      </li>
    ))}
  </ul>
)
