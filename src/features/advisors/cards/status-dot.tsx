import type { CSSProperties } from 'react'
import type { AdvisorStatus } from '#data/models/advisor-status.ts'
import style from './status-dot.module.css'

/** Shows by its colour whether an advisor can be reached. `size` is that of the white disc around it. */
export const StatusDot = ({ status, size }: { status: AdvisorStatus; size: number }) => (
  <span className={style.dot} data-status={status} style={{ '--size': `${size}px` } as CSSProperties} />
)
