import type { ReactNode } from 'react'
import style from './account-menu-row.module.css'
import { Icon } from './icon.tsx'

interface Props {
  title: string
  subtitle?: ReactNode
  /** An SVG file's text, see `Icon`. */
  icon: string
  /** Says at the end of the row that something needs attention. */
  warningIcon?: string
  badgeCount?: number
  /** Without it the row only tells something. */
  onTap?(): void
}

/** A row of a menu, with how many new things it leads to. */
export function AccountMenuRow({ title, subtitle, icon, warningIcon, badgeCount = 0, onTap }: Props) {
  const content = (
    <>
      <Icon svg={icon} />
      <span className={style.text}>
        {title}
        {subtitle && <span className={style.subtitle}>{subtitle}</span>}
      </span>
      {warningIcon && (
        <span className={style.warning} role="img" aria-label="Needs your attention">
          <Icon svg={warningIcon} />
        </span>
      )}
      {badgeCount > 0 && <span className={style.badge}>{badgeCount > 99 ? '99+' : badgeCount}</span>}
    </>
  )
  if (!onTap) return <div className={style.row}>{content}</div>
  return (
    <button type="button" className={style.row} onClick={onTap}>
      {content}
    </button>
  )
}
