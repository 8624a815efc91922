import type { ReactNode } from 'react'
import { Icon } from '#ui/controls/icon.tsx'
import style from './detail-row.module.css'

interface Props {
  /** An SVG file's text, see `Icon`. */
  icon?: string
  label: ReactNode
  children: ReactNode
  /** The sum of those above it. */
  isSum?: boolean
}

/** Something about a conversation, and how much it was. */
export const DetailRow = ({ icon, label, children, isSum }: Props) => (
  <div className={style.row} data-sum={isSum}>
    <span className={style.icon}>{icon && <Icon svg={icon} />}</span>
    <span>{label}</span>
    <span className={style.value}>{children}</span>
  </div>
)
